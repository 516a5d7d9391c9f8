#pragma once
#include <string>

#include "engine/base/Fields.h"
#include "framework/core/Log.h"

namespace game {
enum class APP_MODE { DebugMode, TestMode, ReleaseMode };

// Where DebugLogger writes.
struct DebugSetting {
    std::string m_DumpPath;      // folder; empty: the data folder, beside the saves
    bool m_DumpToScreen = false; // open the log window at start
    bool m_DumpToFile = true;
    RECORD(DebugSetting, m_DumpPath, m_DumpToScreen, m_DumpToFile)
};

// Settings of this build from content/config/AppConfig.json or, if that is missing, DefaultAppConfig.json.
struct AppConfig {
    APP_MODE m_AppMode = APP_MODE::ReleaseMode;
    DebugSetting m_DebugSetting;
    LogLevel m_LogLevel = LogLevel::Max;
    bool m_IsGuideActive = false;     // the tutorial
    bool m_IsResUpdateActive = false; // newer tables and settings are fetched from the web
    std::string m_ResUpdateVersion;
    RECORD(AppConfig, m_AppMode, m_DebugSetting, m_LogLevel, m_IsGuideActive, m_IsResUpdateActive, m_ResUpdateVersion)

    static AppConfig& S(); // read on first use; changes aren't saved
    void InitAppConfig() const;
};
} // namespace game
