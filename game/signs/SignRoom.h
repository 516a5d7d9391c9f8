#pragma once
#include <vector>

#include "engine/base/Rect.h"
#include "framework/Engine.h"

namespace engine {
class Graphic;
}

namespace game {
class WorldSign;

// Keeps the signs of a panel clear of the player, of each other, of what the main screen shows and of the screen's
// edges. What finds no room isn't seen, so that a tap there means what the player sees; neither is any sign while he
// looks at something else than his island: at the town, a duel, or wherever the camera rides.
class SignRoom {
public:
    void Arrange(const SceneObject& panel, float seconds);
    static bool isMenuOpen(); // that of the main screen: nothing lies over it
    static bool isClear();    // neither that nor anything else lies over the island, and the camera is with him
private:
    void FindWidgets(const SceneObject& panel);
    bool isFree(const engine::Rect& place) const;
    engine::Rect RoomFor(const engine::Rect& own, Vec2 shift, const std::vector<engine::Rect>& inTheWay) const;
    void Place(WorldSign& sign, float seconds);
    void Fade(const WorldSign& sign, float seconds) const;

    engine::Rect m_screen;
    std::vector<engine::Rect> m_widgets; // of the main screen, and the strip with adverts
    std::vector<engine::Rect> m_taken;   // by the player and by signs
    float m_widgetsAge = 1;              // seconds
    bool m_isIslandSeen = false;
};
} // namespace game
