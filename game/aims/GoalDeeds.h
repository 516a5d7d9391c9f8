#pragma once
#include "framework/Engine.h"
#include "game/aims/GoalChoice.h"
#include "game/ids/EventID.h"

namespace game {
// Goals that cost nothing: their row names the event that counts. These know where it happens, whether it can now, and why
// it should.
namespace GoalDeeds {
bool isPossible(const TDGuideMission& goal);
bool isDone(EventID happened, const Args& told);
Reason ReasonOf(const TDGuideMission& goal);
void LeadTo(const TDGuideMission& goal);
} // namespace GoalDeeds
} // namespace game
