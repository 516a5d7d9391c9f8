#pragma once
#include <cstdint>
#include <string>

#include "engine/base/Math.h"

namespace engine {
struct Clipboard {
    static std::string Text(); // "" when there is none
    static void SetText(const std::string& text);
};

// Facts of the device and the application.
struct Device {
    static Vec2 screenSize();               // in pixels; without a screen the window's
    static float dpi();                     // 0 when unknown
    static std::string language();          // "English", "ChineseSimplified"; "Unknown" when it isn't among the known ones
    static void SetLanguage(std::string name); // for tests and --language
    static void Vibrate(int milliseconds);  // a desktop stands still
    static std::int64_t usedMemory();       // bytes of this process
    static std::int64_t totalMemory();      // bytes of the device

    static constexpr const char* APP_NAME = "Tidewood";
    static constexpr const char* APP_ID = "tidewood";
    static constexpr const char* APP_VERSION = "1.0.0";
};
} // namespace engine
