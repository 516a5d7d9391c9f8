#include "framework/core/AppConfig.h"

#include "framework/core/ConfigAsset.h"

namespace game {
AppConfig& AppConfig::S()
{
    static AppConfig config = LoadConfig<AppConfig>("AppConfig");
    return config;
}

void AppConfig::InitAppConfig() const
{
    Log::i("Init[AppConfig]");
    Log::SetLevel(m_LogLevel);
}
} // namespace game
