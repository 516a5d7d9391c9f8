#pragma once
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

namespace game {
class RoleWorkerCtrller;
} // namespace game

// Events that are sent but have no listener in code yet; lessons, goals and red dots can name them in their tables.
// Once code listens to one, it moves to the file of its area.
namespace game::Events {
// Loading
EVENT(OnStartLoading);
EVENT(OnEndLoading);
// Plants, and those who work on them
EVENT(OnNothingToChop, Entity);
EVENT(OnGuideChopOver);
EVENT(UpdateSoilGroupState, int); // crop
EVENT(OnBuildingEmpLoaded, BuildingId, Ref<RoleWorkerCtrller>);
EVENT(OnClick2Seed);
EVENT(OnClick2Water);
EVENT(OnClick2Harvest);
// Carriers of a building, in the order of their working day; queues and stores don't need these events
EVENT(OnEmpRequestToWork, BuildingId, Ref<RoleWorkerCtrller>);
EVENT(OnEmpCarryOut, Ref<RoleWorkerCtrller>, BuildingId); // goes there to fetch goods …
EVENT(RequestItemFromWarehouse, BuildingId, ItemTypeEnum, Entity);
EVENT(OnRolePackFull, RoleId);
EVENT(OnEmpCarryIn, Ref<RoleWorkerCtrller>, BuildingId); // … and here to deliver them
EVENT(OnRolePackEmpty, RoleId);
// Goods and upgrades
EVENT(OnWarehouseChange, BuildingId); // it now stores another kind of goods
EVENT(OnFactoryProd, ItemTypeEnum);
EVENT(OnAddedUpgradeItem, UpgradeId);
EVENT(OnUpdateBuildingMoney, BuildingId); // more coins are waiting there
EVENT(OnShopRewardOver);                  // the drawn managers have been shown
EVENT(OnAdPlayed);
// The hometown
EVENT(OnHometownBuildingProd, int); // lane
// The duel
EVENT(OnBattleRoleLoaded);          // one of the two opponents is loaded
EVENT(OnBattleChopHit, int);        // who struck: 0 the player, 1 the rival
EVENT(OnBattleRoleActioned, int);   // whose turn is over
EVENT(OnClickBattleEquipItem, int); // slot of the gear
} // namespace game::Events
