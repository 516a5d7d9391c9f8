#include "game/goals/PromotionMgr.h"

#include <algorithm>

#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/panels/Gifts.h"
#include "game/ids/panels/Goals.h"
#include "game/ids/panels/Shop.h"
#include "game/ids/panels/Upgrades.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/shop/PurchaseMgr.h"

namespace game {
void PromotionMgr::OnSingletonInit() { Listen(Events::OnPanelUpdate, this, &PromotionMgr::OnPanelUpdate); }

void PromotionMgr::OnAdPlayed()
{
    GameData& player = PlayerInfoMgr::data();
    if (!player.signData.CanSign()) // today's gift has been taken, or all of them
        ++player.dailySignedAdCount;
    const int ads = player.dailySignedAdCount, last = player.promotedLevel;
    if (ads >= 1 && ads <= 2 && last < 0)
        m_PromotionLevel = 0;
    else if (ads >= 3 && ads <= 5 && last <= 0)
        m_PromotionLevel = 1;
    else if (ads >= 6 && last <= 1)
        m_PromotionLevel = 2;
}

void PromotionMgr::OnPanelUpdate()
{
    const Key DIALOGS[] = {Panels::TaskPanel, Panels::ShopPanel, Panels::BonusPanel, Panels::QuickenPanel,
                           Panels::UpgradePanel};
    const bool hasDialog = std::ranges::any_of(DIALOGS, [](Key panel) { return bool(UIMgr::S().FindPanel(panel)); });
    if (std::exchange(m_HasDialog, hasDialog) && !hasDialog)
        CheckPromotionLevel();
}

void PromotionMgr::CheckPromotionLevel()
{
    if (m_PromotionLevel < 0 || !PurchaseMgr::S().IsIapInit())
        return;
    const int level = std::exchange(m_PromotionLevel, -1);
    const auto offer = [](const Panel<>& panel, std::string_view bag) {
        if (std::ranges::count(PlayerInfoMgr::data().bonusData.giftBags, bag) == 0)
            UIMgr::S().OpenPanel(panel);
    };
    PlayerInfoMgr::data().promotedLevel = level;
    if (level == 0)
        offer(Panels::PromotionBagBigPanel, "1012");
    else if (level == 1)
        offer(Panels::PromotionBagSmallPanel, "1011");
}
} // namespace game
