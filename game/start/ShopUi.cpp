#include "game/hometown/HometownPanel.h"
#include "game/hometown/HometownUpgradePanel.h"
#include "game/screens/HomeUpgradePanel.h"
#include "game/screens/MgrListPanel.h"
#include "game/screens/MgrManagePanel.h"
#include "game/shop/NoAdsPanel.h"
#include "game/shop/ShopItems.h"
#include "game/shop/ShopMgrRewardPanel.h"
#include "game/shop/ShopPanel.h"
#include "game/shop/SignPanel.h"
#include "game/start/GameUi.h"

namespace game {
void RegisterShopTypes()
{
    engine::Classes<Component>::Add<
        HomeUpgradePanel, HomeUpgradePanelItem, HometownPanel, HometownProdItem, HometownPropertyItem,
        HometownUpgradeItem, HometownUpgradePanel, MgrListGroup, MgrListItem, MgrListPanel, MgrManagePanel, NoAdsPanel,
        ShopItem_ExchangeCoin, ShopItem_ExchangeMgr, ShopItem_GiftBag, ShopItem_Purchase, ShopItem_Subscribe,
        ShopMgrRewardItem, ShopMgrRewardPanel, ShopPanel, ShopRewardItem, ShopRewardPanel, SignPanel, SignPanelItem>();
}
} // namespace game
