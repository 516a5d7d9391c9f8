#pragma once

namespace game {
// Earlier versions stored the tutorial's progress, the flags of SavedFlags and the player's position in the settings.
// These functions move them to the save files, once.
struct OldSettings {
    static void MigrateToPlayerSave();
    static void MigrateToWorldSave();
};
} // namespace game
