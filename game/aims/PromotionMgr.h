#pragma once
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Offers a bag when a dialog closes: the big one to who has watched an advert that day, the small one after the third.
// Each once a day, and never before the day's gift was taken.
class PromotionMgr : public TSingleton<PromotionMgr> {
public:
    void OnSingletonInit() override;
private:
    void OnAdPlayed();
    void OnPanelUpdate();
    void CheckPromotionLevel();

    int m_PromotionLevel = -1; // the offer that waits
    bool m_HasDialog = false;  // one that offers may follow is open
};
} // namespace game
