#pragma once
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "framework/Engine.h"

namespace game {
// The answer of a key-value service.
struct RemoteConfData {
    std::string app, k, ns, v; // application, key, namespace, value
    RECORD(RemoteConfData, app, k, ns, v)
};

struct RemoteConfResponse {
    RemoteConfData data;
    std::string msg;
    bool success = false;
    RECORD(RemoteConfResponse, data, msg, success)
};

inline std::string GetSDKChannel() { return "googleplay"; } // the store that distributes the game

// A value that a service stores for this application.
struct RemoteParam {
    std::string address; // https://HOST, optionally with a folder
    std::string appName, channelId = GetSDKChannel(), key;
    std::vector<std::string> headers;

    std::string url() const;
};

// `found` runs once with the value, or never. Failed requests are logged. If the service doesn't answer, there are
// three more attempts.
void FetchRemoteConfParams(const RemoteParam& param, Run<std::string> found);
} // namespace game
