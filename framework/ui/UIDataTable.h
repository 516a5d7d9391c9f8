#pragma once
#include <functional>
#include <string>

#include "framework/core/Key.h"
#include "framework/data/ResLoader.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// Registration data of a panel.
struct UIData {
    int uiID = -1;
    std::string name;        // of its template, possibly with folders: "Common/MaskPanel"
    bool isSingleton = true; // one at a time; opening it again brings it to the front
    int cacheCount = 0;      // closed views that are kept for reuse
    int shortCacheCount = 0; // additional ones, for a limited time

    // For views that need more than their template: `prepare` loads resources before the view is built, and `check`
    // verifies the built view. framework/extras/ui/PanelClass.h sets both.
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
