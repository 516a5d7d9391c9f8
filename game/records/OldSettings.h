#pragma once

namespace game {
// Earlier versions kept the tutorial's progress, the marks and the player's place in the settings. What still lies there
// moves into the documents, once.
struct OldSettings {
    static void MoveToPlayer();
    static void MoveToWorld();
};
} // namespace game
