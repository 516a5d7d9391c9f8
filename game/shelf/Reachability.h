#pragma once
#include "engine/platform/Network.h"

namespace game {
// Whether it is worth while to ask somebody outside. True doesn't promise an answer.
struct Reachability {
    static bool CheckisOnline() { return engine::Network::isReachable(); }
};
} // namespace game
