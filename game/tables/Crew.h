#pragma once
#include "game/ids/Ids.h"

namespace game {
// The helpers of a building, whatever kind it is, and the upgrades that make them more or better.
struct Crew {
    UpgradeId count{}, pack{}; // how many they are, and how much each carries
    UpgradeId speed{};         // of the machine that they serve, if there is one
    int type = 0;              // a row of TDRoleWorkerConf; 0: it hires nobody
};
Crew CrewOf(BuildingId building);
} // namespace game
