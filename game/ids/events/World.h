#pragma once
#include "game/ids/events/Declare.h"

namespace game::Events {
EVENT(OnSceneLoaded); // the map that is played on
} // namespace game::Events
