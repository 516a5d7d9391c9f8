#pragma once
#include "game/goals/GoalChoice.h"

namespace game {
Pile PileAt(BuildingId building); // on the current island
} // namespace game
