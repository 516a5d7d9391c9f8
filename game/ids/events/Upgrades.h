#pragma once
#include <map>

#include "game/ids/Ids.h"
#include "game/ids/events/Declare.h"

namespace game {
class RoleWorkerCtrller;
} // namespace game

// Upgrades, workers and managers.
namespace game::Events {
EVENT(OnAddedUpgradeItem, UpgradeId);
EVENT(OnUpgradeInfo, UpgradeId, std::int64_t); // and what it has cost
EVENT(OnUpdateUpgradeHand);                    // the tutorial's hand points elsewhere
// How many.
EVENT(OnBuildingHireNewWorker, BuildingId, UpgradeId, int);
EVENT(OnBuildingEmpLoaded, BuildingId, Ref<RoleWorkerCtrller>);
EVENT(OnMgrHire, std::map<BuildingId, int>); // tickets for each manager
EVENT(OnMgrUpgrade, BuildingId);
} // namespace game::Events
