#pragma once

namespace game {
// Progress that travels to another device, as a file.
struct Progress {
    static void Give(); // saves it where the player finds it
    static void Open(); // asks for a file, or for the progress that the last one has replaced
};
} // namespace game
