#pragma once
#include <set>

#include "services/sdk/PublisherSdk.h"

namespace game {
// Plays the publisher where there is none.
class PublisherStandIn : public PublisherSdk {
public:
    void LoadAd(AdKind kind) override;
    bool isAdReady(AdKind kind) const override { return m_loaded.contains(kind); }
    void ShowAd(AdKind kind, std::string_view scene) override;
    void ShowBanner(bool isShown) override;
private:
    void Report(AdKind kind, AdEvent event);

    std::set<AdKind> m_loaded;
};
} // namespace game
