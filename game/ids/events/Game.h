#pragma once
#include "game/ids/events/Declare.h"

// A start of the game, its days and its loading.
namespace game::Events {
EVENT(OnFirstPlayGame); // the first world of this start stands
EVENT(OnGameLoaded);
EVENT(OnNewDay);
} // namespace game::Events
