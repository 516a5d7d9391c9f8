/*
 * Chooses the settings file by whether the pack has AppConfig.json, keeps the result for the rest
 * of the run and passes its log level to Log.
 */
#include "framework/core/AppConfig.h"

#include "framework/core/ConfigFile.h"

namespace game {
static AppConfig Read()
{
    if (engine::Pack::Has("config/AppConfig.json"))
        return LoadConfig<AppConfig>("AppConfig");
    Log::w("Not Find App Config, Will Use Default App Config.");
    return LoadConfig<AppConfig>("DefaultAppConfig");
}

AppConfig& AppConfig::S()
{
    static AppConfig config = Read();
    return config;
}

void AppConfig::InitAppConfig() const
{
    Log::i("Init[AppConfig]");
    Log::SetLevel(m_LogLevel);
}
} // namespace game
