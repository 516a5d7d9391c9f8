#include "game/core/GameCore.h"

#include "game/core/AdsPlayMgr.h"
#include "game/core/ApplicationMgr.h"
#include "game/core/AutoRecycleObject.h"
#include "game/core/BonusMgr.h"
#include "game/core/FarmMgr.h"
#include "game/core/GameCamMgr.h"
#include "game/core/GameEvtMgr.h"
#include "game/core/GameMgr.h"
#include "game/core/GameplayMgr.h"
#include "game/core/ParticleCtrller.h"
#include "game/core/PurchaseMgr.h"
#include "game/core/StartProcessModule.h"
#include "game/core/StartSteps.h"
#include "game/guidance/IapRewardMgr.h"
#include "services/ads/AdsMgr.h"
#include "services/sdk/SDKMgr.h"

namespace game {
void RegisterGameCoreTypes()
{
    engine::Classes<Component>::Add<ApplicationMgr, AutoRecycleObject, FarmMgr, GameCamMgr, GameMgr, GameplayMgr,
                                    ParticleCtrller, StartProcessModule>();
    StartSteps::Set(StartStep::Services, [] { SDKMgr::S().Init(); });
    StartSteps::Set(StartStep::AdServices, [] { AdsMgr::S().Init(); });
    StartSteps::Set(StartStep::Ads, [] { AdsPlayMgr::S().Init(); });
    StartSteps::Set(StartStep::Reports, [] { GameEvtMgr::S().Init(); });
    StartSteps::Set(StartStep::Purchases, [] {
        IapRewardMgr::S(); // hears of the first ones, too
        PurchaseMgr::S().Init();
    });
    StartSteps::Set(StartStep::Bonus, [] { BonusMgr::S().Init(); });
    StartSteps::Set(StartStep::OfflineReward, [] { BonusMgr::S().CheckOfflineReward(); });
}
} // namespace game
