#pragma once
#include <string>
#include <string_view>

namespace engine {
// Keys are identified by number or by name. Letters, digits and symbols are their own lower-case character: 'w', "w".
// The back key of a phone is Escape.
struct Keys {
    // clang-format off
    enum : int {
        Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, Delete = 127,
        Up = 273, Down, Right, Left,
        F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
        Shift = 304, Control = 306, Alt = 308
    };
    // clang-format on

    static bool wentDown(int key); // in this frame
    static bool isHeld(int key);
    static bool wentDown(std::string_view name) { return wentDown(Number(name)); }
    static bool isHeld(std::string_view name) { return isHeld(Number(name)); }
    static int Number(std::string_view name); // 0 if unknown

    static const std::string& typed(); // text typed in this frame, according to the keyboard layout

    // Called by the window or by tests. Takes effect in the next frame.
    static void Type(std::string_view text);
    static void Press(int key);
    static void Release(int key);
    static void ReleaseAll();
    static void NextFrame();
};
} // namespace engine
