#pragma once
#include <set>

#include "services/sdk/PublisherSdk.h"

namespace game {
// Plays the publisher where there is none. Its store takes no money: it asks, and sells to whoever says yes.
class PublisherStandIn : public PublisherSdk {
public:
    void LoadAd(AdKind kind) override;
    bool isAdReady(AdKind kind) const override { return m_loaded.contains(kind); }
    void ShowAd(AdKind kind, std::string_view scene) override;
    void ShowBanner(bool isShown) override;

    void GetProducts() override;
    void PayNow(const PelvanePaymentInfo& product) override;
    void CheckOrder() override;
    void SettleOrder(const PelvaneOrderInfo& order) override;

    void OpenPage(PublisherPage page) override;
    int deviceId() const override;
    std::string CloudConfig(std::string_view key, std::string_view fallback) const override;
    void Report(std::string_view call, std::string_view value) override;
private:
    void ReportAd(AdKind kind, AdEvent event);
    void OnStoreClosed(const std::string& item, bool isBought);

    std::set<AdKind> m_loaded;
    bool m_isStoreOpen = false;
};
} // namespace game
