#pragma once
#include <vector>

#include "engine/base/Rect.h"
#include "framework/Engine.h"

namespace game {
// Keeps the signs of a panel clear of what the main screen shows, of the screen's edges, of the player and of each
// other. Signs that meet stand one above the other; what finds no room isn't seen, so that a tap there means what the
// player sees.
class SignRoom {
public:
    void Arrange(const SceneObject& panel, float seconds);
private:
    void FindWidgets(const SceneObject& panel);
    bool isFree(const engine::Rect& place) const;
    void Place(const SceneObject& sign, float seconds);
    void Fade(const SceneObject& sign, float seconds) const;

    engine::Rect m_screen;
    std::vector<engine::Rect> m_widgets; // of the main screen
    std::vector<engine::Rect> m_taken;   // by signs
    float m_widgetsAge = 1;              // seconds
};
} // namespace game
