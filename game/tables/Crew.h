#pragma once
#include "game/ids/Ids.h"

namespace game {
// The workers of any kind of building, and the upgrades that add more of them or improve them.
struct Crew {
    UpgradeId count{}, pack{}; // the number of workers, and how much each carries
    UpgradeId speed{};         // of the machine that they serve, if there is one
    int type = 0;              // a row of TDRoleWorkerConf; 0: the building hires nobody
};
Crew CrewOf(BuildingId building);
} // namespace game
