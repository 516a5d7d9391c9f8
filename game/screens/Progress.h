#pragma once

namespace game {
// Exports and imports the player's progress as a file, to move it to another device.
struct Progress {
    static void Export();       // saves the file where the player can find it
    static void Open();         // lets the player choose a file, or restore the progress replaced by the last import
    static void OfferRestore(); // offers to restore the replaced progress, if any
    static void ApplyImport();  // call at startup: applies a pending import, if any
};
} // namespace game
