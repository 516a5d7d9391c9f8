#pragma once
#include <map>
#include <string>

#include "engine/base/Value.h"

namespace game {
// An entry in the format of an external leaderboard. None is connected yet.
struct LeaderboardEntry {
    std::string uid, username;
    int score = 0;

    std::map<std::string, engine::Value> ToDictionary() const
    {
        return {{"uid", uid}, {"username", username}, {"score", score}};
    }
};
} // namespace game
