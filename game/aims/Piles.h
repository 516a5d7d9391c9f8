#pragma once
#include "game/aims/GoalChoice.h"

namespace game {
Pile PileAt(BuildingId building); // as it lies on this island
} // namespace game
