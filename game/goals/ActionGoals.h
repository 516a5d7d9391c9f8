#pragma once
#include <string>

#include "framework/Engine.h"
#include "game/ids/EventID.h"

namespace game {
struct TDGuideMission;

// Goals that count an event, such as jumping a fence. These functions say which events count, where the player can make
// one happen, and why that helps.
namespace ActionGoals {
bool isCounted(EventID happened, const Args& args);
std::string ReasonOf(const TDGuideMission& goal);
void LeadTo(const TDGuideMission& goal);
} // namespace ActionGoals
} // namespace game
