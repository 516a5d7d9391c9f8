#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"

namespace engine {
// Everything below the game, started and stopped in the right order, and the loop that runs it.
struct Engine {
    struct Options {
        bool isHeadless = false;   // no window, no graphics, no sound
        double seconds = 0;        // of the game; 0 plays until somebody quits
        int width = 0, height = 0; // of the window in pixels; 0 takes an upright one that fits the screen
        std::string shot;          // where the last frame's picture goes
        std::string dataFolder;    // saves and settings; empty: the user's own
        std::string content;       // a folder or a pack; empty: the pack beside the program
        std::string icon;          // the window's: a square picture of the content
        // Times real time, 0 is as fast as it can. None: real time in a window; without one, or for a shot, 0.
        std::optional<double> speed;
        DateTime begin; // the calendar of a stepped run; none: today
        // Names what is shown first, to be loaded while the window opens. The settings can be read by then.
        std::vector<std::string> (*shownFirst)() = nullptr;
        void (*beforeFrame)() = nullptr; // when the device's events have come in

        bool isStepped() const { return isHeadless || !shot.empty() || speed; } // each frame lasts the same
    };

    // Starts the game with a call before the first frame, plays, stops and ends with a line of facts. Returns what
    // main() does: 0 unless something needed was missing, the shot included.
    static int Play(const Options& options, void (*startGame)());

    // Something needed is missing, and the player has been told: the program ends with 1. Without a window nobody can
    // read that, so it ends at once.
    static void SetFailed() { s_hasFailed = true; }

    // Ends as if the player had quit, and begins anew.
    static void Restart();

    // The next frame comes as soon as it can, since somebody waits for what is being prepared. A display still sets its
    // own pace.
    static void Hurry() { s_isHurried = true; }

    // Nobody sees the game, or somebody does again: it is told, and the sound device rests.
    static void SetPaused(bool isPaused);

    // The same in parts, for whoever steps the frames himself.
    static bool Start(const Options& options);
    static void Stop(); // tells everybody that the game quits, saves the settings, tears all down
private:
    static bool TakeHurry();       // once a frame: shall it come as soon as it can?
    static bool isFirstPrepared(); // the first of what is shown first: a page begins with that
    static void PrepareFirst();    // waits for it: the first frame would take long otherwise

    static inline bool s_hasFailed = false, s_isHurried = false, s_isRestarted = false;
};
} // namespace engine
