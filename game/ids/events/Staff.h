#pragma once
#include <map>

#include "game/ids/Ids.h"
#include "game/ids/events/Declare.h"

// Workers and managers.
namespace game::Events {
EVENT(OnBuildingHireNewWorker, BuildingId, UpgradeId, int); // number of workers
EVENT(OnMgrHire, std::map<BuildingId, int>);                // tickets for each manager
EVENT(OnMgrUpgrade, BuildingId);
} // namespace game::Events
