#pragma once
#include <string>

#include "engine/platform/Device.h"
#include "framework/core/Singleton.h"

namespace game {
// The player's language: the last one chosen, or the device's.
class I18Mgr : public TSingleton<I18Mgr> {
public:
    static constexpr const char* LAN_KEY = "lan_key"; // name of the setting

    void Init();
    void SwitchLanguage(engine::Language language); // tables and texts are updated on OnLanguageChange

    engine::Language language() const { return m_Language; }
    const std::string& langugePrefix() const { return m_LanguagePrefix; } // "de": part of file names and keys
private:
    void CheckLanguageEnvironment();

    engine::Language m_Language = engine::Language::Unknown;
    std::string m_LanguagePrefix;
};
} // namespace game
