#pragma once
#include <string>
#include <typeinfo>
#include <vector>

#include "framework/core/Key.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// What is known of a panel before it opens.
struct UIData {
    int uiID = -1;
    std::string name;        // of its template, perhaps with folders: "Common/MaskPanel"
    bool isSingleton = true; // one at a time; opening it again only brings it up
    int cacheCount = 0;      // closed views that are kept for the next opening …
    int shortCacheCount = 0; // … and some more for a while

    // Of a panel whose class is known: another one in the template is a fault. What it names for its arguments is loaded
    // before its view.
    std::string panelClass;
    bool (*isOwnClass)(const AbstractPanel& panel) = nullptr;
    std::vector<std::string> (*resources)(const Args& args) = nullptr;

    std::string shortName() const { return name.substr(name.rfind('/') + 1); }
    int totalCacheCount() const { return cacheCount + shortCacheCount; }
};

// Every panel that can be opened, by its id. Filled before the first one opens.
struct UIDataTable {
    // A known id keeps its first entry.
    static void AddPanelData(Key id, std::string name, bool isSingleton = true, int cacheCount = 0);
    template <class T>
    static void SetPanelClass(Key id); // one with `static … PrepareDynamicResource(const Args&)`, or not
    static UIData* Get(int uiID);
    static int PanelName2UIID(std::string_view shortName); // -1 for none
};

template <class T> void UIDataTable::SetPanelClass(Key id)
{
    UIData* const data = Get(id.value);
    if (!data)
        return;
    data->panelClass = engine::ClassName<T>();
    data->isOwnClass = [](const AbstractPanel& panel) { return typeid(panel) == typeid(T); };
    if constexpr (requires { T::PrepareDynamicResource(Args()); })
        data->resources = &T::PrepareDynamicResource;
}
} // namespace game
