#pragma once
#include "game/ids/events/Declare.h"

// The start of the game, its days and its loading.
namespace game::Events {
EVENT(OnFirstPlayGame); // the first world of this session is ready
EVENT(OnGameLoaded);
EVENT(OnNewDay);
} // namespace game::Events
