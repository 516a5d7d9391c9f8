#pragma once
#include <string>

#include "framework/core/Event.h"

// EVENT(OnMine, BuildingId, int) declares Events::OnMine, which carries a building and a number. Senders and listeners
// include only the file of its area, so that a new event recompiles few files. Its number is its position in EventID.
#ifndef EVENT
#define EVENT(name, ...) extern const Event<__VA_ARGS__> name
#endif

namespace game::Events {
using Entity = int; // the entityID() of something in the world
using std::optional, std::string;
} // namespace game::Events
