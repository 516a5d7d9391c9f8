#pragma once
#include <optional>

#include "framework/ui/WorldUI.h"

namespace game {
// The owner of a sign. The sign disappears with it, even if the owner is destroyed during a frame.
class SignOwner {
public:
    SignOwner() = default;
    SignOwner(const Component& owner) : m_owner(owner) {}
    bool isAlive() const { return m_owner && !m_owner->isDying() && !m_owner->object().isDying(); }
    bool operator==(const SignOwner&) const = default;
private:
    Ref<const Component> m_owner;
};

enum class SignKind { Offer, Button, Label }; // in order of priority

// Base class of signs above a place in the world or above something that moves. SignLayout moves them out of the way.
class WorldSign : public WorldUI {
    COMPONENT(WorldSign, WorldUI, m_Reach, m_IsPassing)
public:
    void Follow(Vec3 place, Vec3 offset);
    void Follow(const Ref<SceneObject>& target, Vec3 offset);

    virtual SignKind kind() const { return SignKind::Label; }
    virtual bool isShown() const { return false; }
    bool isInRange(Vec3 player) const { return m_Reach <= 0 || glm::distance(player, point()) < m_Reach; }
    Vec2 shift() const { return m_shift; } // on the screen, relative to its target
    void SetShift(Vec2 shift);
    bool isPassing() const { return m_IsPassing; }
    bool isMoving() const { return bool(m_target); }
    void KeepClear(Vec3 workArea) { m_workArea = workArea; } // the sign never hides the people who work there
    std::optional<Vec3> workArea() const { return m_workArea; }
protected:
    Vec3 point() const override { return m_target ? m_target->position() : m_place; }
    bool isBound() const override { return m_isBound; }
    Vec2 AdjustPosition(Vec2 place) const override;
private:
    float m_Reach = 0;        // metres from which it is visible; 0: from anywhere
    bool m_IsPassing = false; // gone within a second, so other signs needn't make room for it
    Ref<SceneObject> m_target;
    Vec3 m_place{0};
    Vec2 m_shift{0};
    std::optional<Vec3> m_workArea;
    bool m_isBound = false;
};
} // namespace game
