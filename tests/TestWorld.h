#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

// Plays the real game in a process of its own: no window, a fixed date, a fixed seed, fresh saves for each test. A
// warning or error in the log that the test didn't expect fails it, and an expected one that never came does, too.
// The player has paid for nothing: the strip of advertising is there, and adverts interrupt him. Whenever he can walk, he
// has to stand in the middle of the picture.
//
//     TestWorld::Play([] {
//         ASSERT_TRUE(TestWorld::Enter());
//         TestWorld::Click("GamingPanel/m_BtnShop");
//     });
struct TestWorld {
    // From before the first frame to a quit. A second one in the same test is a restart with the same saves, so much
    // later.
    static void Play(const std::function<void()>& session, double secondsAway = 0);
    static void PlayTutorial(const std::function<void()>& session); // the same, but a new player is taken by the hand

    // Within a session:
    static bool Enter(); // until the player can walk: the world stands, logo and daily gifts have gone
    static void Run(double seconds);
    static bool RunUntil(const std::function<bool()>& isTrue, double seconds); // false when the time is over
    static bool WalkTo(engine::Vec3 place,
                       double seconds = 30);        // with the stick, around what is in the way; false: too late
    static bool isPlayerInPicture();                // about in its middle
    static std::string Read(std::string_view path); // the text that stands there; empty when it isn't seen
    static void Click(std::string_view path);       // on the middle of what has this name, or lies at this path
    static void Press(engine::Vec2 screen);         // a tap
    static void Expect(std::string_view logText);   // a warning or error that holds this text
    // Saves what the player sees as NAME.png in the folder that the variable SHOTS names; nothing without it.
    static void Show(const std::string& name);
};
