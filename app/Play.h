#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/host/Engine.h"

struct Switch {
    std::string_view name;
    bool hasValue;
    std::function<bool(const std::string& value)> read; // false when the value makes no sense
};

// What the developers' program adds to the game.
struct Additions {
    std::string_view usage;
    std::vector<Switch> switches;
    void (*prepare)(engine::Engine::Options&) = nullptr; // when all switches are read
    void (*begin)() = nullptr;                           // when the game has been started
};

// main(): reads the command line, opens a window or none, starts the game.
int PlayTidewood(int count, char** values, const Additions& additions = {});
