#pragma once

namespace game {
// Tells the panel manager which panels there are. A panel's template has the name of its id.
struct UIDataModule {
    static void RegisterStaticPanel(); // what opens before there are tables
    static void RegisterPanels();      // all others
};
} // namespace game
