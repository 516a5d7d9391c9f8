#pragma once
#include "game/ids/events/Declare.h"

namespace game::Events {
EVENT(OnSceneLoaded); // the map, the duel ground or the hometown is ready
} // namespace game::Events
