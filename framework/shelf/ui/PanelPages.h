#pragma once
#include "framework/ui/AbstractPanel.h"

namespace game {
// Parts of a panel that are built when they are needed: tabs, repeated blocks. Each has a template with an AbstractPage
// on its root, known to UIDataTable as a panel's is. It opens and closes with the panel.
struct PanelPages {
    enum class Count { Any, One }; // One: what is there already is given again

    // Builds the page below a part of the panel that the owner is or belongs to. Absent, after a log line, when that
    // panel isn't open or there is no such page.
    static Ref<AbstractPage> AttachPage(AbstractPage& owner, Key page, const Ref<SceneObject>& parent,
                                        Count count = Count::Any);
    static Ref<AbstractPage> GetPage(const AbstractPage& owner, Key page); // the first of its kind in that panel
};
} // namespace game
