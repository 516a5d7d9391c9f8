#include "services/sdk/RangersAdapter.h"

#include "services/sdk/SDKConfig.h"

namespace game {
bool RangersAdapter::DoAdapterInit(const SDKAdapterConfig& config)
{
    if (!config.appId.empty())
        RangersClientMgr::S().GetInstance().InitConf(config.appId, config.channel);
    return !config.appId.empty();
}

void RangersAdapter::CustomEvent(std::string_view event, const Value& label)
{
    CustomEventDic(event, {label ? EventMap::value_type("label", label) : EventMap::value_type("null", "null")});
}

void RangersAdapter::CustomEventDic(std::string_view event, const EventMap& parameters)
{
    RangersClientMgr::S().GetInstance().SendEvent(event, parameters);
}
} // namespace game
