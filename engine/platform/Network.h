#pragma once

namespace engine {
struct Network {
    static bool isReachable(); // true if there is any connection; doesn't test a server
};
} // namespace engine
