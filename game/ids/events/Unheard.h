#pragma once
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

namespace game {
class RoleWorkerCtrller;
} // namespace game

// What the game tells, though nobody listens yet: lessons, missions and red dots can name it in their tables. Who begins to
// listen to one moves it to its area.
namespace game::Events {
// Loading
EVENT(OnStartLoading);
EVENT(OnEndLoading);
// What grows, and who works on it
EVENT(OnNothingToChop, Entity);
EVENT(OnGuideChopOver);
EVENT(UpdateSoilGroupState, int); // crop
EVENT(OnBuildingEmpLoaded, BuildingId, Ref<RoleWorkerCtrller>);
EVENT(OnClick2Seed);
EVENT(OnClick2Water);
EVENT(OnClick2Harvest);
// Who carries for a building, in the order of his day; the queues and stores do it by themselves
EVENT(OnEmpRequestToWork, BuildingId, Ref<RoleWorkerCtrller>);
EVENT(OnEmpCarryOut, Ref<RoleWorkerCtrller>, BuildingId); // he goes to fetch there …
EVENT(RequestItemFromWarehouse, BuildingId, ItemTypeEnum, Entity);
EVENT(OnRolePackFull, RoleId);
EVENT(OnEmpCarryIn, Ref<RoleWorkerCtrller>, BuildingId); // … and to deliver here
EVENT(OnRolePackEmpty, RoleId);
// Goods and upgrades
EVENT(OnWarehouseChange, BuildingId); // it keeps another kind of goods
EVENT(OnFactoryProd, ItemTypeEnum);
EVENT(OnAddedUpgradeItem, UpgradeId);
EVENT(OnUpdateBuildingMoney, BuildingId); // more coins lie there
EVENT(OnShopRewardOver);                  // the managers of a chest have been seen
// The hometown
EVENT(OnHometownBuildingProd, int); // lane
// The duel
EVENT(OnBattleRoleLoaded);          // one of the two stands there
EVENT(OnBattleChopHit, int);        // who has struck: 0 the player, 1 his rival
EVENT(OnBattleRoleActioned, int);   // whose turn is over
EVENT(OnClickBattleEquipItem, int); // which part of the gear
} // namespace game::Events
