#include "game/ui/GameUi.h"
#include "game/ui/HomeUpgradePanel.h"
#include "game/ui/HometownPanel.h"
#include "game/ui/HometownUpgradePanel.h"
#include "game/ui/MgrListPanel.h"
#include "game/ui/MgrManagePanel.h"
#include "game/ui/NoAdsPanel.h"
#include "game/ui/ShopItems.h"
#include "game/ui/ShopMgrRewardPanel.h"
#include "game/ui/ShopPanel.h"
#include "game/ui/TurningRays.h"

namespace game {
void RegisterShopTypes()
{
    engine::Classes<Component>::Add<HomeUpgradePanel, HometownPanel, HometownProdItem, HometownPropertyItem,
                                    HometownUpgradeItem, HometownUpgradePanel, MgrListGroup, MgrListItem, MgrListPanel,
                                    MgrManagePanel, NoAdsPanel, ShopItem_ExchangeCoin, ShopItem_ExchangeMgr,
                                    ShopItem_GiftBag, ShopItem_Purchase, ShopItem_Subscribe, ShopMgrRewardItem,
                                    ShopMgrRewardPanel, ShopPanel, ShopRewardItem, ShopRewardPanel, TurningRays>();
}
} // namespace game
