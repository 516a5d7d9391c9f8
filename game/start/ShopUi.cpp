#include "game/hometown/HometownPanel.h"
#include "game/hometown/HometownUpgradePanel.h"
#include "game/shop/BonusPanel.h"
#include "game/shop/BoostPanels.h"
#include "game/shop/NoAdsPanel.h"
#include "game/shop/OfflinePanel.h"
#include "game/shop/ShopItems.h"
#include "game/shop/ShopMgrRewardPanel.h"
#include "game/shop/ShopPanel.h"
#include "game/shop/SignPanel.h"
#include "game/start/GameUi.h"
#include "game/tutorial/UINodeFinder.h"

namespace game {
void RegisterShopTypes()
{
    engine::Classes<Component>::Add<
        BigMoneyPanel, BonusGuidePanel, BonusPanel, HometownPanel, HometownProdItem, HometownPropertyItem,
        HometownUpgradeItem, HometownUpgradePanel, NoAdsPanel, OfflinePanel, QuickenPanel, ShopItem_ExchangeCoin,
        ShopItem_ExchangeMgr, ShopItem_GiftBag, ShopItem_Purchase, ShopItem_Subscribe, ShopMgrRewardItem,
        ShopMgrRewardPanel, ShopPanel, ShopRewardItem, ShopRewardPanel, SignPanel, SignPanelItem>();
    MonoFuncCall::Add("GetFreeManager", &ShopPanel::GetFreeManager);
}
} // namespace game
