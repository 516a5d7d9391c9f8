#pragma once
#include <string>

#include "engine/base/Fields.h"
#include "framework/core/Log.h"

namespace game {
enum class APP_MODE { DebugMode, TestMode, ReleaseMode };

// Where DebugLogger writes, once it runs.
struct DebugSetting {
    std::string m_DumpPath;      // a folder; "": beside the saves
    bool m_DumpToScreen = false; // its window is open from the start
    bool m_DumpToFile = true;
    RECORD(DebugSetting, m_DumpPath, m_DumpToScreen, m_DumpToFile)
};

// How this build behaves: content/config/AppConfig.json, or DefaultAppConfig.json where that is missing.
struct AppConfig {
    APP_MODE m_AppMode = APP_MODE::ReleaseMode;
    DebugSetting m_DebugSetting;
    LogLevel m_LogLevel = LogLevel::Max;
    bool m_IsGuideActive = false;     // the tutorial
    bool m_IsResUpdateActive = false; // newer tables and settings are fetched from the web
    std::string m_ResUpdateVersion;
    RECORD(AppConfig, m_AppMode, m_DebugSetting, m_LogLevel, m_IsGuideActive, m_IsResUpdateActive, m_ResUpdateVersion)

    static AppConfig& S(); // read at the first use; changes last for this run
    void InitAppConfig() const;
};
} // namespace game
