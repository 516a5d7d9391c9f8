#pragma once
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Is heard around its place for as long as that is there: waves at a quay, birds in a tree.
class SoundSpot : public Component {
    COMPONENT(SoundSpot, Component, m_Sound, m_Near, m_Far)
protected:
    void OnStart() override;
private:
    std::string m_Sound;
    float m_Near = 5, m_Far = 15; // metres: full up to the one, silent from the other on
};

// Knows what the ground of its map sounds like under a foot.
class GroundSounds : public Component {
    COMPONENT(GroundSounds, Component, m_Corner, m_Rows, m_Lawn)
public:
    static std::string_view At(Vec3 place); // of the map that is played
protected:
    void OnStart() override { s_current = *this; }
private:
    static inline Ref<GroundSounds> s_current;

    Vec2 m_Corner{0};                // x and z where the rows begin
    std::vector<std::string> m_Rows; // a letter for each metre: wood, paving, sand, grass
    std::string m_Lawn = "step_grass";
};
} // namespace game
