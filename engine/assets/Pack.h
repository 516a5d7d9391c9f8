#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
// The files of the content pack, by path or by short name. Any thread may read them.
struct Pack {
    static constexpr std::string_view INSIDE = "assets/";   // folder of the files in a zip
    static constexpr std::string_view STAMP = "pack.stamp"; // a file in it, which must match the stamp of the program

    // Adds a folder, or a zip with its files below "assets/". Later ones take precedence. Logs an error and returns
    // false if it can't be read.
    static bool Mount(const std::string& path);
    static bool MountOnDemand(const std::string& path); // a folder whose files are downloaded when they are read
    static inline bool isDownloading = false; // more will be mounted during the game, while a browser downloads it
    static void Clear();
    static int changes(); // counts changes, to detect outdated copies of what has been read

    static std::optional<std::string> Read(std::string_view path);
    static std::optional<std::string> ReadOldest(std::string_view path); // the version that newer files have replaced
    static bool Has(std::string_view path);
    static bool isDownloaded(std::string_view path); // false if it hasn't been downloaded yet
    // "Icon_Coin", "pictures/Icon_Coin" and "icon_coin" all find "pictures/items/Icon_Coin.png"; "" if there is none.
    static std::string Find(std::string_view name, std::string_view ending);
    static std::vector<std::string> FindAll(std::string_view name);                              // with any extension
    static std::vector<std::string> List(std::string_view folder, std::string_view ending = {}); // all files below it
};
} // namespace engine
