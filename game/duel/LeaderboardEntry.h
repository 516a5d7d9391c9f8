#pragma once
#include <map>
#include <string>

#include "engine/base/Value.h"

namespace game {
// A place as a leaderboard outside of the game would want it. None is connected yet.
struct LeaderboardEntry {
    std::string uid, username;
    int score = 0;

    std::map<std::string, engine::Value> ToDictionary() const
    {
        return {{"uid", uid}, {"username", username}, {"score", score}};
    }
};
} // namespace game
