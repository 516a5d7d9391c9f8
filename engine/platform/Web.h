#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {
struct WebResponse {
    int status = 0; // 0: no answer
    std::string body;
    std::string error; // "" when the status is 200 to 299

    bool isGood() const { return error.empty(); }
};

struct Mail {
    std::string server; // "mail.example.org", with a port if it isn't 587
    std::string user, password;
    std::string sender, receiver, subject, text;
    std::string attachment; // a file's path; "" for none
};

// Network requests. Callbacks run on the main thread at the start of a frame. Only https is allowed, and certificates
// are always checked.
struct Web {
    struct Limits {
        int seconds = 20; // for connecting; a transfer that makes progress may take longer
        std::int64_t bytes = 8 << 20;
        std::vector<std::string> headers = {}; // request headers, as "Name: value"
    };

    static void Get(const std::string& address, Callback<const WebResponse&> answer, Limits limits);
    static void Get(const std::string& address, Callback<const WebResponse&> answer)
    {
        Get(address, std::move(answer), {});
    }
    // Always encrypted. Successful once the server has accepted the mail.
    static void Send(const Mail& mail, Callback<const WebResponse&> answer);
    static float progress(const std::string& address);   // of the request to this address, 0 to 1; 0 until data arrives
    static bool Open(const std::string& address);        // in the player's browser: https, or a page of the app store
    static std::string Escaped(const std::string& part); // percent-encodes a part of an address

    static void SetOffline(bool isOffline); // all requests fail at once: for tests and headless runs
    static void AllowLocal(bool isAllowed); // also allows plain http to 127.0.0.1, for tests with their own server
    static void RunCallbacks();             // at each frame's start
    static void Stop();                     // aborts running requests without calling their callbacks
};
} // namespace engine
