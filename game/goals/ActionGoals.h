#pragma once
#include "framework/Engine.h"
#include "game/goals/GoalChoice.h"
#include "game/ids/EventID.h"

namespace game {
// Goals of the kind Action cost nothing, such as jumping a fence. Their table row names the event that counts. These
// functions say where the action takes place, whether it is possible now, and why it helps.
namespace ActionGoals {
bool isPossible(const TDGuideMission& goal);
bool isDone(EventID happened, const Args& args);
Reason ReasonOf(const TDGuideMission& goal);
void LeadTo(const TDGuideMission& goal);
} // namespace ActionGoals
} // namespace game
