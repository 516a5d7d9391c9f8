#pragma once
#include "framework/ui/WorldUI.h"

namespace game {
// Keeps a UI element over a fixed point in the world.
class WorldUIBindPos : public WorldUI {
    COMPONENT(WorldUIBindPos, WorldUI)
public:
    void SetFollowPosition(Vec3 world) { m_FollowPosition = world, m_isBound = true, SetDirty(); }
protected:
    Vec3 point() const override { return m_FollowPosition; }
    bool isBound() const override { return m_isBound; }
private:
    Vec3 m_FollowPosition{0};
    bool m_isBound = false;
};
} // namespace game
