#pragma once
#include <string_view>

#include "game/roles/RoleComponent.h"

namespace game {
// Lets the player hear feet, each time that one of them lands, and what it lands on. Or a bicycle, or a handcart.
class RoleStepsComponent : public RoleComponent {
public:
    RoleStepsComponent() = default;                                    // the player's own
    explicit RoleStepsComponent(float earshot) : m_earshot(earshot) {} // metres from the player
    void DoTick(float seconds) override;
private:
    bool isHeard() const;
    void Play(std::string_view sound) const;

    float m_earshot = 0;
    int m_foot = -1; // that carries him; -1: he stands
};
} // namespace game
