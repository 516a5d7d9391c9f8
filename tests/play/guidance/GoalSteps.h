#pragma once
#include "game/goals/GuideMissionMgr.h"
#include "game/ids/Ids.h"
#include "tests/play/Island.h"

// Reaches the goals of an island like a player.
namespace game {
GuideMissionRecord& GoalById(int id);
Ref<GuideMissionRecord> NextGoal(); // the oldest current one

bool Buy(UpgradeId id);                        // false at the top level
bool Reach(const GuideMissionRecord& mission); // what the goal asks for; false if that is impossible
void JumpOverFence(engine::Vec3 position);     // the nearest fence
} // namespace game
