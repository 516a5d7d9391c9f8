#pragma once
#include "engine/platform/Network.h"

namespace game {
// Whether there is a network connection. Doesn't guarantee that a server responds.
struct Reachability {
    static bool CheckisOnline() { return engine::Network::isReachable(); }
};
} // namespace game
