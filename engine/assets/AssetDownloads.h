#pragma once
#include <functional>
#include <memory>
#include <string>

namespace engine {
// Content that a browser downloads during the game. Nothing waits for it: a missing asset leaves a gap, which is filled
// when the file has arrived.
struct AssetDownloads {
    static bool isDownloadPending(const std::string& path); // false for assets created at run time: their path is ""

    // Calls `fill` in one of the next frames after the file has arrived, unless its owner is gone by then.
    static void WhenDownloaded(std::string path, std::weak_ptr<void> owner, std::function<void()> fill);
    static void RunCallbacks(); // once per frame; handles only a few files at a time, to keep frames short

    // Downloads a file on its own, ahead of its pack, because its gap is visible. `fetch` starts the download, and
    // ReportArrival() must be called when the file is in its folder.
    static void DownloadNext(const std::string& path);
    static inline void (*fetch)(const std::string& path) = nullptr;
    static void ReportArrival();

    // False while a browser shows the logo and downloads the first place.
    static inline bool isFirstPlaceDownloaded = true;
};
} // namespace engine
