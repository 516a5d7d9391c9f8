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
// A file from the network that takes the place of a packed one.
struct DownloadTask {
    std::string url;          // https
    std::string localResPath; // below the folder "Res/": "config/ItemConf.txt"
    std::function<bool(std::string_view bytes)> OnValidCheck;
};

// Fetches one file at a time; of those that wait the one that came last is next. A file is written beside the old one
// and renamed: what is cut, refused or never comes changes nothing.
class ResDownloader : public TSingleton<ResDownloader> {
public:
    // finished hears whether the new file stands there. One that is queued already is fetched once for all who ask, and
    // not at all when they have gone before its turn. False, and no call, for a path that leads out of the folder.
    bool AddDownloadTask(DownloadTask task, Run<bool> finished);
    bool RemoveDownloadTask(std::string_view localResPath); // one that waits; a transfer goes on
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
    void OnAnswer(const engine::WebAnswer& answer);

    std::vector<Entry> m_WaitDownloadList;
    std::optional<Entry> m_DownloadingTask;
};

// The same for a ResLoader, which asks for "HotUpdateRes:NAME" once the task of that name is known.
struct HotUpdateRes {
    static constexpr const char* PREFIX_KEY = "HotUpdateRes:";

    static void SetUpdateInfo(const std::string& name, DownloadTask task);
    static void RegisterKind();
};
} // namespace game
