#pragma once
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Offers a bag when a dialog closes: the big one to who has watched an advert that day, the small one after the third.
// Each once a day, never before the day's gift was taken, and never right after an advert.
class PromotionMgr : public TSingleton<PromotionMgr> {
public:
    void OnSingletonInit() override;
private:
    void OnAdPlayed();
    void OnPanelUpdate();
    void CheckPromotionLevel();

    int m_PromotionLevel = -1; // the offer that waits
    bool m_HasDialog = false;  // one that offers may follow is open
    double m_AdvertTime = 0;   // of the last one, unscaled
};
} // namespace game
