#include "services/sdk/SDKConfig.h"

#include "framework/core/ConfigAsset.h"

namespace game {
const SDKConfig& SDKConfig::S()
{
    static const SDKConfig config = LoadConfig<SDKConfig>("SDKConfig");
    return config;
}
} // namespace game
