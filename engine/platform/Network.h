#pragma once

namespace engine {
struct Network {
    static bool isReachable(); // the device has some connection, whoever may answer there
};
} // namespace engine
