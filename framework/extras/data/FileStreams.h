#pragma once
#include <istream>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {
// Opens files as streams, for reading only their beginning or line by line. A path points to the disk, or into the
// game's content: "tidewood.apk/!/assets/config/const.txt".
struct FileStreams {
    static std::unique_ptr<std::istream> OpenReadStream(std::string_view path);   // null when there is none
    static std::vector<std::string> GetFileInInner(std::string_view ending = {}); // sorted content paths
};
} // namespace game
