#pragma once
#include "framework/Engine.h"
#include "game/ids/EventID.h"

namespace game {
struct TDGuideMission;

// Goals that cost nothing: their row names the event that counts. These know where it happens, and whether it can now.
namespace GoalDeeds {
bool isPossible(const TDGuideMission& goal);
bool isDone(EventID happened, const Args& told);
void LeadTo(const TDGuideMission& goal);
} // namespace GoalDeeds
} // namespace game
