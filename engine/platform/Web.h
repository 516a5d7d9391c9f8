#pragma once
#include <cstdint>
#include <string>

#include "engine/base/Callback.h"

namespace engine {
struct WebAnswer {
    int status = 0; // 0: nobody answered
    std::string body;
    std::string error; // "" when the status is 200 to 299

    bool isGood() const { return error.empty(); }
};

// Questions to the network, answered on the main thread at a frame's start. Only https, and certificates are always
// checked.
struct Web {
    struct Limits {
        int seconds = 20;
        std::int64_t bytes = 8 << 20;
    };

    static void Get(const std::string& address, Callback<const WebAnswer&> answer, Limits limits);
    static void Get(const std::string& address, Callback<const WebAnswer&> answer)
    {
        Get(address, std::move(answer), {});
    }
    static void SetOffline(bool isOffline); // every question fails at once: for tests and headless runs
    static void AllowLocal(bool isAllowed); // plain http to 127.0.0.1, too: for tests with a server of their own
    static void Deliver();                  // at each frame's start
    static void Stop();                     // breaks off what still runs, without answers
};
} // namespace engine
