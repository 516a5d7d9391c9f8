#include "framework/data/I18Mgr.h"

#include <array>

#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Log.h"

namespace game {
using engine::Language, engine::Settings;

// In the order of Language. Finnish is "fu" in the names of all files.
static constexpr std::array PREFIXES = {"af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl", "en",
                                        "et", "fo", "fu", "fr", "de", "el", "he", "hu", "is", "id", "it",
                                        "ja", "ko", "lv", "lt", "nn", "pl", "pt", "ro", "ru", "sr", "sk",
                                        "sl", "es", "sv", "th", "tr", "uk", "vi", "zh", "tw"};
static_assert(PREFIXES.size() == std::size_t(Language::Unknown));

void I18Mgr::Init()
{
    CheckLanguageEnvironment();
    Log::i("Init[I18Mgr]");
}

void I18Mgr::CheckLanguageEnvironment()
{
    const int saved = Settings::Int(LAN_KEY, -1);
    m_Language = saved < 0 ? engine::Device::language() : static_cast<Language>(saved);
    if (m_Language < Language::Afrikaans || m_Language >= Language::Unknown)
        m_Language = Language::English;
    m_LanguagePrefix = PREFIXES[std::size_t(m_Language)];
}

void I18Mgr::SwitchLanguage(Language language)
{
    if (language == m_Language)
        return;
    Settings::Set(LAN_KEY, language);
    Settings::Save();
    CheckLanguageEnvironment();
    Send(Events::OnLanguageChange);
}
} // namespace game
