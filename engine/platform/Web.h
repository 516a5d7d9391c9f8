#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {
struct WebAnswer {
    int status = 0; // 0: nobody answered
    std::string body;
    std::string error; // "" when the status is 200 to 299

    bool isGood() const { return error.empty(); }
};

// A letter to somebody outside the game.
struct Mail {
    std::string server; // "mail.example.org", or with a port other than 587
    std::string user, password;
    std::string sender, receiver, subject, text;
    std::string attachment; // a file's path; "" for none
};

// Questions to the network, answered on the main thread at a frame's start. Only https, and certificates are always
// checked.
struct Web {
    struct Limits {
        int seconds = 20; // for an answer to begin, and for a small one; one that goes on coming may last longer
        std::int64_t bytes = 8 << 20;
        std::vector<std::string> headers = {}; // "Name: value": what the question says of itself
    };

    static void Get(const std::string& address, Callback<const WebAnswer&> answer, Limits limits);
    static void Get(const std::string& address, Callback<const WebAnswer&> answer)
    {
        Get(address, std::move(answer), {});
    }
    static void Send(const Mail& mail,
                     Callback<const WebAnswer&> answer); // always encrypted; good once it's taken over
    static float share(const std::string& address); // of what is being fetched from there: 0 until something has come
    static bool Open(const std::string& address);   // in the player's browser: https, or a page of the phone's store
    static std::string Escaped(const std::string& part); // of an address, whatever it holds

    static void SetOffline(bool isOffline); // every question fails at once: for tests and headless runs
    static void AllowLocal(bool isAllowed); // plain http to 127.0.0.1, too: for tests with a server of their own
    static void Deliver();                  // at each frame's start
    static void Stop();                     // breaks off what still runs, without answers
};
} // namespace engine
