#pragma once
#include "game/ids/events/Declare.h"

// The map that is played on.
namespace game::Events {
EVENT(OnSceneLoaded);
EVENT(OnMapBtnClick);   // the player leaves for the next map
EVENT(OnDoMapTeleport); // the old world goes now
} // namespace game::Events
