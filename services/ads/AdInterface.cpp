#include "services/ads/AdInterface.h"

#include <algorithm>
#include <set>

#include "engine/base/Numbers.h"
#include "services/ads/AdsMgr.h"
#include "services/sdk/RemoteConfigTable.h"

namespace game {
void AdInterface::Add(const TDAdConfig& unit, AdAdapter& network)
{
    m_AdHandler.push_back(std::make_unique<AdHandler>(unit, network));
    std::ranges::stable_sort(m_AdHandler, std::greater(), [](const auto& handler) { return handler->ecpm(); });
}

void AdInterface::PreLoadAd()
{
    if (std::exchange(m_isLoading, true))
        return;
    KeepLoading();
    if (!isFullScreen(m_AdType))
        LoadNext();
}

// The interval is read again each time, because a server may change it during play.
Routine AdInterface::KeepLoading()
{
    for (;;) {
        co_await engine::RealSeconds(TDRemoteConfigTable::QueryFloat("ad_fullscreen_load_offset", 3, 1));
        Guard("loading adverts", [this] { LoadNext(); }); // a faulty network doesn't end the loop
    }
}

void AdInterface::CheckAdState()
{
    if (const bool isReady = isAdReady(); std::exchange(m_PreAdState, isReady) != isReady)
        On_AdStateUpdateEvent(isReady);
}

void AdInterface::LoadNext()
{
    CheckAdState();
    const auto isLoaded = [](const auto& handler) { return handler->adState() == AdState::Loaded; };
    if (std::ranges::count_if(m_AdHandler, isLoaded) >= TDRemoteConfigTable::QueryInt("ad_max_loaded_count", 12, 1))
        return;
    std::set<std::string_view> networks;
    for (const auto& handler : m_AdHandler)
        networks.insert(handler->conf().adPlatform);
    for (const std::string_view network : networks)
        LoadNextOf(network);
}

// Loads the network's best idle unit, unless the network has a better one loaded, or two better ones are loaded in
// total.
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
            return other->adState() == AdState::Loaded && other->ecpm() >= handler->ecpm();
        };
        if (std::ranges::count_if(m_AdHandler, isLoadedAndBetter) < 2)
            handler->PreLoadAd();
        return;
    }
}

AdHandler* AdInterface::FindShown() const
{
    const auto isShown = [](const auto& handler) { return handler->adState() == AdState::Showing; };
    const auto shown = std::ranges::find_if(m_AdHandler, isShown);
    return shown == m_AdHandler.end() ? nullptr : shown->get();
}

AdHandler* AdInterface::FindReady() const
{
    const auto ready = std::ranges::find_if(m_AdHandler, &AdHandler::isAdReady, &std::unique_ptr<AdHandler>::operator*);
    return FindShown() || ready == m_AdHandler.end() ? nullptr : ready->get();
}

bool AdInterface::isAdReady() const { return FindReady() != nullptr; }

bool AdInterface::CheckIsAdReady(std::string_view platform) const
{
    return std::ranges::any_of(m_AdHandler, [name = engine::LowerCase(platform)](const auto& handler) {
        return handler->conf().adPlatform == name && handler->isAdReady();
    });
}

bool AdInterface::isAdExpected() const
{
    const auto isComing = [](const auto& handler) {
        return handler->isAdPlatformEnable() &&
               (handler->adState() == AdState::NONE || handler->adState() == AdState::Loading);
    };
    return !FindShown() && std::ranges::any_of(m_AdHandler, isComing);
}

bool AdInterface::ShowAd(std::string_view tag, const Run<AdEvent>& listener, const AdBox& box)
{
    AdHandler* const ready = FindReady();
    if (!ready || (AdsMgr::isNoAdsMode() && !isFullScreen(m_AdType)))
        return false;
    if (!isFullScreen(m_AdType))
        ready->adAdapter().Place(ready->conf(), box);
    const TDAdSceneConfig* const scene = TDAdSceneConfigTable::Find(tag);
    ready->ShowAd(scene ? scene->sceneId : tag, listener);
    CheckAdState();
    return true;
}

void AdInterface::SetListener(const Run<AdEvent>& listener)
{
    if (AdHandler* const shown = FindShown())
        shown->SetListener(listener);
}

void AdInterface::PlaceAd(const AdBox& box)
{
    if (const AdHandler* const shown = FindShown())
        shown->adAdapter().Place(shown->conf(), box);
}

void AdInterface::RefreshAd()
{
    if (AdHandler* const shown = FindShown())
        shown->RefreshAd();
}

void AdInterface::HideAd()
{
    if (AdHandler* const shown = FindShown(); shown && !isFullScreen(m_AdType))
        shown->HideAd();
}

NativeAd AdInterface::nativeAd() const
{
    const AdHandler* const shown = FindShown();
    return shown ? shown->adAdapter().nativeAd(shown->conf()) : NativeAd();
}

bool AdInterface::Has(const TDAdConfig& unit) const
{
    return std::ranges::any_of(m_AdHandler, [&unit](const auto& handler) {
        const TDAdConfig& known = handler->conf();
        return known.adPlatform == unit.adPlatform && known.adType == unit.adType &&
               known.unitIDAndroid == unit.unitIDAndroid;
    });
}

AdHandler* AdInterface::GetAdHandlerByPlatform(std::string_view platform) const
{
    const auto isOfIt = [platform](const auto& handler) { return handler->adAdapter().adPlatform() == platform; };
    const auto found = std::find_if(m_AdHandler.rbegin(), m_AdHandler.rend(), isOfIt);
    return found == m_AdHandler.rend() ? nullptr : found->get();
}

std::string AdInterface::GetAdNotReadyReason() const
{
    if (std::ranges::any_of(m_AdHandler, &AdHandler::isAdReady, &std::unique_ptr<AdHandler>::operator*))
        return "error, ad is ready!";
    std::string reason;
    for (const auto& handler : m_AdHandler)
        reason += Format("{0} State Is:{1}\r\n", handler->conf().adPlatform, engine::EnumName(handler->adState()));
    return reason;
}
} // namespace game
