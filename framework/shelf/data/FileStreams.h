#pragma once
#include <istream>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {
// Files piece by piece, for whoever needs only their beginning or reads them line by line. A path leads to the disk, or into
// the game's content: "tidewood.apk/!/assets/config/const.txt".
struct FileStreams {
    static std::unique_ptr<std::istream> OpenReadStream(std::string_view path); // null when there is none
    static std::vector<std::string>
    GetFileInInner(std::string_view ending = {}); // all such paths into the content, sorted
};
} // namespace game
