#pragma once
#include "game/roles/RoleComponent.h"

namespace game {
// Who works walks round others instead of through them: he keeps to his right and loses no speed by it. Where he goes is
// still the path's matter.
class RolePassingComponent : public RoleComponent {
public:
    void DoTick(float seconds) override;
private:
    Vec3 Aside(Vec3 going) const;

    Vec3 m_aside{0};
    float m_untilLook = 0; // seconds
};
} // namespace game
