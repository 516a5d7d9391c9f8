#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/host/Engine.h"

struct Switch {
    std::string_view name;
    bool hasValue;
    std::function<bool(const std::string& value)> read; // returns false for an invalid value
};

// Additions of the debug program to the game.
struct ExtraOptions {
    std::string_view usage;
    std::vector<Switch> switches;
    void (*prepare)(engine::Engine::Options&) = nullptr; // called after all options are read
    void (*begin)() = nullptr;                           // called after the game has started
};

// The main function: reads the command line, opens a window unless headless, and starts the game.
int PlayTidewood(int count, char** values, const ExtraOptions& additions = {});
