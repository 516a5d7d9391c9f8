#pragma once
#include "game/ids/events/Declare.h"

// Travel between maps.
namespace game::Events {
EVENT(OnMapBtnClick);   // the player leaves
EVENT(OnDoMapTeleport); // the old world is about to be unloaded
} // namespace game::Events
