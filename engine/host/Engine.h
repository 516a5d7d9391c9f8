#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"

namespace engine {
// Starts and stops everything below the game in the right order, and runs the main loop.
struct Engine {
    struct Options {
        bool isHeadless = false;   // no window, no graphics, no sound
        double seconds = 0;        // of game time; 0: until the player quits
        int width = 0, height = 0; // of the window in pixels; 0: see Window::Options
        std::string shot;          // file for a picture of the last frame
        std::string dataFolder;    // saves and settings; empty: the user's own
        std::string content;       // a folder or a pack; empty: the pack beside the program
        std::string icon;          // of the window: a square picture in the content
        // Relative to real time; 0: as fast as possible. None: real time, but 0 without a window or for a shot.
        std::optional<double> speed;
        DateTime begin; // start of the calendar in a stepped run; none: today
        // Names what is shown first, so that it can be loaded while the window opens. Settings are available by then.
        std::vector<std::string> (*shownFirst)() = nullptr;
        void (*beforeFrame)() = nullptr; // after the device's events have been read

        bool isStepped() const { return isHeadless || !shot.empty() || speed; } // all frames have the same length
    };

    // Starts the engine, calls startGame before the first frame, runs the game, and prints a summary line at the end.
    // Returns the result of main(): 0 unless something required was missing, including the shot.
    static int Play(const Options& options, void (*startGame)());

    // Call this when something required is missing and the player has been told: the program will end with exit code 1.
    // Without a window it ends immediately, since nobody can read the message.
    static void SetFailed() { s_hasFailed = true; }

    // Quits as if the player had done so, and starts again.
    static void Restart();

    // Starts the next frame as soon as possible, since the player is waiting for something to be prepared. The display
    // still limits the frame rate.
    static void RequestFastFrame() { s_isFastFrameRequested = true; }

    // For when the game is hidden or shown again: notifies the game, and pauses the sound device.
    static void SetPaused(bool isPaused);

    // The parts of Play(), for callers that run the frames themselves.
    static bool Start(const Options& options);
    static void Stop(); // calls the OnQuit hooks, saves the settings and destroys everything
private:
    static bool TakeFastFrameRequest(); // once per frame: whether it should start as soon as possible
    static bool isFirstPrepared();      // whether the first of `shownFirst` is loaded; browsers start then
    static void PrepareFirst();         // waits for it, as the first frame would be slow otherwise

    static inline bool s_hasFailed = false, s_isFastFrameRequested = false, s_isRestarted = false;
};
} // namespace engine
