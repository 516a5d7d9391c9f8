#pragma once
#include <vector>

#include "engine/base/Rect.h"
#include "framework/Engine.h"

namespace engine {
class Graphic;
}

namespace game {
class WorldSign;

// Keeps the signs of a panel clear of the player, of each other, of the main screen's widgets and of the screen's
// edges. A sign without room is hidden, so that a tap always hits what the player sees. All signs are hidden while the
// player looks at something other than the island: the town, a duel, or a camera ride.
class SignLayout {
public:
    void Arrange(const SceneObject& panel, float seconds);
    static bool isIslandVisible(); // nothing covers the island, and the camera follows the player
private:
    void FindWidgets(const SceneObject& panel);
    bool isFree(const engine::Rect& place) const;
    engine::Rect FindFreePlace(const engine::Rect& own, Vec2 shift, const std::vector<engine::Rect>& obstacles) const;
    void Place(WorldSign& sign, float seconds);
    void Fade(const WorldSign& sign, float seconds) const;

    engine::Rect m_screen;
    std::vector<engine::Rect> m_widgets; // of the main screen and the ad banner
    std::vector<engine::Rect> m_taken;   // by the player and by signs
    float m_widgetsAge = 1;              // seconds
    bool m_isIslandSeen = false;
};
} // namespace game
