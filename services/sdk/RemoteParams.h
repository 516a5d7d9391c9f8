#pragma once
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "framework/Engine.h"

namespace game {
// How a key-value service answers.
struct RemoteConfData {
    std::string app, k, ns, v; // application, key, name space, value
    RECORD(RemoteConfData, app, k, ns, v)
};

struct RemoteConfResponse {
    RemoteConfData data;
    std::string msg;
    bool success = false;
    RECORD(RemoteConfResponse, data, msg, success)
};

inline std::string GetSDKChannel() { return "googleplay"; } // the store that gives the game out

// One value that a service keeps for this application.
struct RemoteParam {
    std::string address; // https://HOST, perhaps with a folder
    std::string appName, channelId = GetSDKChannel(), key;
    std::vector<std::string> headers;

    std::string url() const;
};

// The value comes once, or never: then the log says why. A service that doesn't answer is asked three times more.
void FetchRemoteConfParams(const RemoteParam& param, Run<std::string> found);
} // namespace game
