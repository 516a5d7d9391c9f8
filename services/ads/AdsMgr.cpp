#include "services/ads/AdsMgr.h"

#include "framework/core/Log.h"
#include "services/sdk/SDKConfig.h"

namespace game {
void AdsMgr::Init()
{
    const AdsConfig& config = SDKConfig::S().adsConfig;
    if (!config.isEnable)
        return Log::w("Ads System Is Not Enable.");
    RegisterAdapter(config.pelvaneAdsConfig);
    InitAdInterfaces();
    for (const TDAdPlacement* placement : TDAdPlacementTable::dataList())
        if (!GetAdInterface(placement->adInterface0))
            Log::e("Not Find AdInterface For AdPlacement:{0}", placement->id);
}

void AdsMgr::RegisterAdapter(const SDKAdapterConfig& config)
{
    auto adapter = config.isEnable ? engine::Classes<AdAdapter>::Create(config.adapterClassName) : nullptr;
    if (!adapter)
        return;
    Log::i("Success Register AdAdapter:{0}", adapter->adPlatform());
    m_AdAdapterMap.emplace(adapter->adPlatform(), std::move(adapter));
}

void AdsMgr::InitAdInterfaces()
{
    for (const TDAdConfig* unit : TDAdConfigTable::dataList()) {
        const auto network = m_AdAdapterMap.find(unit->adPlatform);
        if (network == m_AdAdapterMap.end()) {
            Log::e("Not Find AdAdapter For Ad:{0}", unit->id);
            continue;
        }
        auto& units = m_AdInterfaceMap[unit->adInterface];
        if (!units)
            units = std::make_unique<AdInterface>(unit->adType);
        units->Add(*unit, *network->second);
        units->PreLoadAd();
    }
}

Ref<AdInterface> AdsMgr::GetAdInterface(std::string_view name) const
{
    const auto known = m_AdInterfaceMap.find(name);
    return known == m_AdInterfaceMap.end() ? nullptr : known->second.get();
}

void AdsMgr::ShowBanner(bool isShown)
{
    if (std::exchange(m_IsBannerShow, isShown) != isShown)
        for (const auto& [name, network] : m_AdAdapterMap)
            network->ShowBanner(isShown);
}

static std::string TimeKeyOf(const TDAdPlacement& placement)
{
    return placement.timeIntervalGroup < 0 ? placement.id : Format("group {0}", placement.timeIntervalGroup);
}

bool AdsMgr::IsTimeShowAble(const TDAdPlacement& placement) const
{
    const auto last = m_LastShowTime.find(TimeKeyOf(placement));
    const double lastTime = last == m_LastShowTime.end() ? 0 : last->second;
    return placement.timeInterval <= 0 || Clock::scaled() - lastTime >= placement.timeInterval;
}

void AdsMgr::RecordShowTime(const TDAdPlacement& placement) { m_LastShowTime[TimeKeyOf(placement)] = Clock::scaled(); }
} // namespace game
