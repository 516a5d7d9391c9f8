#pragma once
#include "game/aims/GoalChoice.h"

namespace game {
Pile PileAt(BuildingId building); // on the current island
} // namespace game
