#pragma once

namespace game {
// Registers all panels with the panel manager. A panel's template is named after its id.
struct UIDataModule {
    static void RegisterStaticPanel(); // panels that open before the tables are loaded
    static void RegisterPanels();      // all others
};
} // namespace game
