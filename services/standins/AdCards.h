#pragma once
#include "services/ads/AdAdapter.h"

namespace game {
// Stands in for an ad network on the desktop: it always has an advert, and that is a card of our own.
class AdCards : public AdAdapter {
public:
    std::string_view adPlatform() const override { return "pelvane"; }
    void Load(const TDAdConfig& unit, Run<AdNotice> notified) override;
    bool isReady(const TDAdConfig& unit) const override { return m_Loaded.contains(unit.id); }
    void Show(const TDAdConfig& unit, std::string_view scene) override;
    void ShowBanner(bool isShown) override;
private:
    std::map<std::string, Run<AdNotice>> m_Loaded; // by unit
};
} // namespace game
