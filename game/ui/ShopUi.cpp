#include "game/core/StartSteps.h"
#include "game/guidance/IapRewardMgr.h"
#include "game/ui/GameUi.h"
#include "game/ui/MgrListPanel.h"
#include "game/ui/MgrManagePanel.h"
#include "game/ui/PurseCounters.h"
#include "game/ui/ShopItems.h"
#include "game/ui/ShopMgrRewardPanel.h"
#include "game/ui/ShopPanel.h"
#include "game/ui/TurningRays.h"

namespace game {
void RegisterShopTypes()
{
    engine::Classes<Component>::Add<MgrListGroup, MgrListItem, MgrListPanel, MgrManagePanel, PurseCounters,
                                    ShopItem_ExchangeCoin, ShopItem_ExchangeMgr, ShopMgrRewardItem, ShopMgrRewardPanel,
                                    ShopPanel, ShopRewardItem, ShopRewardPanel, TurningRays>();
    StartSteps::Set(StartStep::Purchases, [] { IapRewardMgr::S(); });
}
} // namespace game
