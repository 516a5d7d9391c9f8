#pragma once
#include <array>

#include "services/sdk/PublisherSdk.h"

namespace game {
// Plays the publisher where there is none.
class PublisherStandIn : public PublisherSdk {
public:
    void LoadAd(AdKind kind) override;
    bool isAdReady(AdKind kind) const override { return m_isLoaded[std::size_t(kind)]; }
    void ShowAd(AdKind kind) override;
private:
    void Report(AdKind kind, AdEvent event);

    std::array<bool, 2> m_isLoaded{}; // by AdKind
};
} // namespace game
