#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/Web.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// A file to download, which replaces a packed one.
struct DownloadTask {
    std::string url;          // https
    std::string localResPath; // path below "Res/", such as "config/ItemConf.txt"
    std::function<bool(std::string_view bytes)> OnValidCheck;
};

// Downloads one file at a time; the latest request is next. A file is written beside the old one and then renamed, so
// that a broken, rejected or missing download changes nothing.
class ResDownloader : public TSingleton<ResDownloader> {
public:
    // `finished` receives whether the new file is in place. Requests for the same file share one download, which is
    // dropped if all listeners are gone before its turn. Returns false, without a callback, for a path that leads out
    // of the folder.
    bool AddDownloadTask(DownloadTask task, Run<bool> finished);
    bool RemoveDownloadTask(std::string_view localResPath); // only a queued one; a running download continues
    bool HasDownloadTask(std::string_view localResPath) { return Find(localResPath); }
private:
    struct Entry {
        DownloadTask task;
        std::string path;
        std::vector<Run<bool>> listeners;

        bool isForgotten() const;
    };
    Entry* Find(std::string_view localResPath);
    void StartNext();
    void OnAnswer(const engine::WebResponse& answer);

    std::vector<Entry> m_WaitDownloadList;
    std::optional<Entry> m_DownloadingTask;
};

// The same for a ResLoader: "HotUpdateRes:NAME" runs the task that was set for that name.
struct HotUpdateRes {
    static constexpr const char* PREFIX_KEY = "HotUpdateRes:";

    static void SetUpdateInfo(const std::string& name, DownloadTask task);
    static void RegisterKind();
};
} // namespace game
