#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

// Plays the real game in a child process: without a window, with a fixed date, a fixed seed and fresh saves for each
// test. Unexpected warnings and errors in the log fail the test, and so do expected ones that are missing. The player
// hasn't bought anything, so the banner and interstitial ads are active. Whenever the player can walk, they must be in
// the middle of the picture.
//
//     TestWorld::Play([] {
//         ASSERT_TRUE(TestWorld::Enter());
//         TestWorld::Click("GamingPanel/m_BtnShop");
//     });
struct TestWorld {
    // Runs from before the first frame until the game quits. Calling it again in the same test restarts the game with
    // the same saves, secondsAway later.
    static void Play(const std::function<void()>& session, double secondsAway = 0);
    static void PlayTutorial(const std::function<void()>& session); // the same with the tutorial enabled

    // Within a session:
    static bool Enter(); // until the player can walk: the island is loaded, logo and daily gifts are closed
    static void Run(double seconds);
    static bool RunUntil(const std::function<bool()>& isTrue, double seconds); // false on timeout
    static bool WalkTo(engine::Vec3 target, double seconds = 30); // by stick, around obstacles; false on timeout
    static bool isPlayerInPicture();                              // roughly in the middle
    static std::string Read(std::string_view path); // visible text of a widget; empty if it isn't on the screen
    static void Click(std::string_view path);       // clicks the middle of the widget with this name or path
    static void Press(engine::Vec2 screen);         // a tap
    static void Expect(std::string_view logText);   // expects a warning or error that contains this text
    // Saves a screenshot as NAME.png in the folder given by the variable TIDEWOOD_SHOTS. A no-op without it.
    static void Show(const std::string& name);
};
