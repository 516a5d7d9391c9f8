#pragma once
#include "framework/Engine.h"
#include "game/aims/GoalChoice.h"
#include "game/ids/EventID.h"

namespace game {
// Deeds are goals that cost nothing, such as jumping a fence. Their table row names the event that counts; these
// functions know where it happens, whether it is possible now, and why it helps.
namespace GoalDeeds {
bool isPossible(const TDGuideMission& goal);
bool isDone(EventID happened, const Args& told);
Reason ReasonOf(const TDGuideMission& goal);
void LeadTo(const TDGuideMission& goal);
} // namespace GoalDeeds
} // namespace game
