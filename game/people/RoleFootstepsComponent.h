#pragma once
#include <string_view>

#include "game/roles/RoleComponent.h"

namespace game {
// Plays a footstep for each landing foot, depending on the ground, or the sound of a bicycle or handcart.
class RoleFootstepsComponent : public RoleComponent {
public:
    RoleFootstepsComponent() = default;                                    // for the player: always heard
    explicit RoleFootstepsComponent(float earshot) : m_earshot(earshot) {} // metres from the player
    void DoTick(float seconds) override;
private:
    bool isHeard() const;
    void Play(std::string_view sound) const;

    float m_earshot = 0;
    int m_foot = -1; // the foot on the ground; -1: not walking
};
} // namespace game
