#include "services/sdk/SDKConfig.h"

#include "engine/platform/Device.h"
#include "framework/core/ConfigFile.h"

namespace game {
std::vector<const SDKAdapterConfig*> DataAnalysisConfig::services() const
{
    return {
        &thinkingDataAnalysisConfig, &appsflyerConfig, &ttEvtConfig,   &rangersConfig, &facebookConfig, &firebaseConfig,
        &talkingDataConfig,          &tenjinConfig,    &embedsdkConfig};
}

const SDKConfig& SDKConfig::S()
{
    static const SDKConfig config = LoadConfig<SDKConfig>("SDKConfig");
    return config;
}

std::string SDKConfig::bundleId() { return S().bundleIDAndroid.empty() ? engine::Device::APP_ID : S().bundleIDAndroid; }
} // namespace game
