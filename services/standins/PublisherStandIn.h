#pragma once
#include <map>
#include <set>

#include "services/sdk/PublisherSdk.h"
#include "services/standins/StandInBehaviour.h"

namespace game {
// Replaces the publisher's library in builds without it. Its store takes no money: the player only has to confirm.
class PublisherStandIn : public PublisherSdk {
public:
    static StandInBehaviour& behaviour(); // initially from SDKConfig.json

    void LoadAd(AdKind kind) override;
    bool isAdReady(AdKind kind) const override { return m_loaded.contains(kind); }
    void ShowAd(AdKind kind, std::string_view scene) override;
    void PlaceAd(AdKind kind, const AdBox& box) override;
    void HideAd(AdKind kind) override;
    NativeAd nativeAd() const override;
    void ShowBanner(bool isShown, PelBannerLocation where) override;
    void CloseSplashAd() override { Report("closeSplashAd", "", {}); } // it has none

    void GetProducts(const std::vector<std::string>& items) override;
    void PayNow(const PelvanePaymentInfo& product) override;
    void CheckOrder() override;
    void SettleOrder(const PelvaneOrderInfo& order) override;

    void OpenPage(PublisherPage page) override;
    void OpenPromotion() override;
    bool isInMarket() const override { return true; }
    void ExitGame() override;
    void ThirdLogin(ThirdPlatform platform) override;
    void SetAccountId(std::string_view account) override;
    void CheckWordsUsable(const std::string& words) override;
    int deviceId() const override;
    std::string CloudConfig(std::string_view key, std::string_view fallback) const override;
    void Report(std::string_view call, std::string_view value, std::string_view more) override;
private:
    void Reply(const std::function<void()>& answer); // as late and as often as behaviour() says
    void Reply(PublisherFlag flag, int code, const std::string& message = "");
    void SendAdEvent(AdKind kind, AdEvent event); // immediately, independently of behaviour()
    void AnswerAd(AdKind kind, AdEvent event);
    void AnswerPayment(PaymentEvent event, const PelvaneOrderInfo& order);
    void Pay(AdKind kind); // for an ad that was shown
    void OnStoreClosed(const PelvanePaymentInfo& product, bool isBought);

    void ShowFullScreen(AdKind kind);

    std::set<AdKind> m_loaded;
    std::map<AdKind, AdBox> m_boxes;
    bool m_isStoreOpen = false;
};
} // namespace game
