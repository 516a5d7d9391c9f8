#include "services/ads/AdInterface.h"

#include <algorithm>
#include <set>

#include "framework/core/Timer.h"
#include "services/sdk/RemoteConfigTable.h"

namespace game {
void AdInterface::Add(const TDAdConfig& unit, AdAdapter& network)
{
    m_AdHandler.push_back(std::make_unique<AdHandler>(unit, network));
    std::ranges::stable_sort(m_AdHandler, std::greater(), [](const auto& handler) { return handler->conf().ecpm; });
}

void AdInterface::PreLoadAd()
{
    const float period = TDRemoteConfigTable::QueryFloat("ad_fullscreen_load_offset", 3); // seconds
    if (m_ReloadTimer == 0)
        m_ReloadTimer = Timer::S().Post2Really({this, &AdInterface::LoadNext}, period, -1);
}

void AdInterface::LoadNext()
{
    std::set<std::string_view> networks;
    for (const auto& handler : m_AdHandler)
        networks.insert(handler->conf().adPlatform);
    for (const std::string_view network : networks)
        LoadNextOf(network);
}

// Its best idle unit, unless a better one of it is loaded, or two of any network.
void AdInterface::LoadNextOf(std::string_view network)
{
    for (const auto& handler : m_AdHandler) {
        if (handler->conf().adPlatform != network)
            continue;
        if (handler->adState() == AdState::Loaded)
            return;
        if (handler->adState() != AdState::NONE)
            continue;
        const auto isLoadedAndBetter = [&handler](const auto& other) {
            return other->adState() == AdState::Loaded && other->conf().ecpm >= handler->conf().ecpm;
        };
        if (std::ranges::count_if(m_AdHandler, isLoadedAndBetter) < 2)
            handler->PreLoadAd();
        return;
    }
}

AdHandler* AdInterface::FindReady() const
{
    AdHandler* ready = nullptr;
    for (const auto& handler : m_AdHandler) {
        if (handler->adState() == AdState::Showing)
            return nullptr;
        if (!ready && handler->isAdReady())
            ready = handler.get();
    }
    return ready;
}

bool AdInterface::isAdReady() const { return FindReady() != nullptr; }

bool AdInterface::ShowAd(std::string_view tag, const Run<AdEvent>& listener)
{
    AdHandler* const ready = FindReady();
    if (!ready)
        return false;
    const TDAdSceneConfig* const scene = TDAdSceneConfigTable::Find(tag);
    ready->ShowAd(scene ? scene->sceneId : tag, listener);
    return true;
}

std::string AdInterface::GetAdNotReadyReason() const
{
    std::string reason;
    for (const auto& handler : m_AdHandler)
        reason += Format("{0} State Is:{1}\r\n", handler->conf().adPlatform, engine::EnumName(handler->adState()));
    return reason;
}
} // namespace game
