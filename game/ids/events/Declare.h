#pragma once
#include <string>

#include "framework/core/Event.h"

// EVENT(OnMine, BuildingId, int) declares Events::OnMine, which carries a building and a number. Who sends or hears an event
// includes the file of its area only, so that a new one concerns few. Its number is its place in EventID.
#ifndef EVENT
#define EVENT(name, ...) extern const Event<__VA_ARGS__> name
#endif

namespace game::Events {
using Entity = int; // somebody in the world is meant by his number there
using std::optional, std::string;
} // namespace game::Events
