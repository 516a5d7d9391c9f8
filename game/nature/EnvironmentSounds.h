#pragma once
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Plays a looping sound at its position, such as waves at a quay or birds in a tree.
class SoundSpot : public Component {
    COMPONENT(SoundSpot, Component, m_Sound, m_Near, m_Far)
protected:
    void OnStart() override;
private:
    std::string m_Sound;
    float m_Near = 5, m_Far = 15; // metres: full volume up to m_Near, silent beyond m_Far
};

// Maps places on the ground to footstep sounds.
class GroundSounds : public Component {
    COMPONENT(GroundSounds, Component, m_Corner, m_Rows, m_Lawn)
public:
    static std::string_view At(Vec3 place); // on the current map
protected:
    void OnStart() override { s_current = *this; }
private:
    static inline Ref<GroundSounds> s_current;

    Vec2 m_Corner{0};                // x and z of the first row's start
    std::vector<std::string> m_Rows; // one letter per metre: w wood, p paving, s sand, g grass
    std::string m_Lawn = "step_grass";
};
} // namespace game
