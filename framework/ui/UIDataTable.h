#pragma once
#include <functional>
#include <string>

#include "framework/core/Key.h"
#include "framework/data/ResLoader.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// What is known of a panel before it opens.
struct UIData {
    int uiID = -1;
    std::string name;        // of its template, perhaps with folders: "Common/MaskPanel"
    bool isSingleton = true; // one at a time; opening it again only brings it up
    int cacheCount = 0;      // closed views that are kept for the next opening …
    int shortCacheCount = 0; // … and some more for a while

    // For views that need more than their template: what is held for them from before they are built, and a look at what
    // has been built. framework/shelf/ui/PanelClass.h fills both.
    std::function<Pooled<ResLoader>(const Args& args)> prepare;
    std::function<void(const AbstractPanel& panel)> check;

    std::string shortName() const { return name.substr(name.rfind('/') + 1); }
    int totalCacheCount() const { return cacheCount + shortCacheCount; }
};

// Every panel that can be opened, by its id. Filled before the first one opens.
struct UIDataTable {
    // A known id keeps its first entry.
    static void AddPanelData(Key id, std::string name, bool isSingleton = true, int cacheCount = 0);
    static UIData* Get(int uiID);
    static int PanelName2UIID(std::string_view shortName); // -1 for none
};
} // namespace game
