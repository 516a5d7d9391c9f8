#pragma once
#include "game/ids/events/Declare.h"

// From one map to the next.
namespace game::Events {
EVENT(OnMapBtnClick);   // the player leaves
EVENT(OnDoMapTeleport); // the old world goes now
} // namespace game::Events
