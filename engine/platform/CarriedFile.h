#pragma once
#include <optional>
#include <string>

namespace engine {
// A file that the player takes to another device, or brings from there. The desktop has its folder for downloads; a page
// leaves it to the browser.
struct CarriedFile {
    std::string name, bytes;

    static std::string place();           // that folder; "" where the browser asks or decides
    static bool Give(const CarriedFile&); // false, with a log line, when it can't be written

    static void Ask(const std::string& ending); // for one; the desktop takes the latest
    static std::optional<CarriedFile> Taken();  // once, when it is there; has no name when there was none
};
} // namespace engine
