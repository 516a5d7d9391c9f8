#pragma once
#include "framework/Engine.h"

namespace game {
enum class WorldUIBindUpdateType { AfterFrame, PhysicsStep };

// Keeps a UI element over a point in the world while that is in view. Elements on the hidden layer aren't updated.
class WorldUI : public Component {
    COMPONENT(WorldUI, Component, m_TargetUI, m_WorldOffset, m_UIOffset, m_UpdateType)
public:
    // By default, its own object.
    void SetTargetUI(Ref<SceneObject> element) { m_TargetUI = element, SetDirty(); }
    void SetWorldOffset(Vec3 offset) { m_WorldOffset = offset, SetDirty(); }
    void SetUIOffset(Vec3 offset) { m_UIOffset = offset, SetDirty(); }
    Vec3 worldOffset() const { return m_WorldOffset; }
    float zPos() const { return m_ViewPos.z; } // its distance from the camera
    void SetDirty() { m_IsDirty = true; }      // forces an update, even out of view
protected:
    virtual Vec3 point() const { return Vec3(0); } // without the offset
    virtual bool isBound() const { return false; }
    virtual Vec2 AdjustPosition(Vec2 position) const { return position; } // adjusts the position on screen

    void OnStep(float) override;
    void OnLateFrame(float) override;
private:
    void Place();
    bool IsInView();

    Maybe<SceneObject> m_TargetUI;
    Vec3 m_WorldOffset{0}, m_UIOffset{0}, m_ViewPos{0}, m_LastPosition{0};
    WorldUIBindUpdateType m_UpdateType = WorldUIBindUpdateType::AfterFrame;
    bool m_IsDirty = false, m_IsInScene = false;
};

class WorldUIBindTransform : public WorldUI {
    COMPONENT(WorldUIBindTransform, WorldUI)
public:
    void SetFollowTransform(Ref<SceneObject> target) { m_FollowObject = target, SetDirty(); }
protected:
    Vec3 point() const override { return m_FollowObject->position(); }
    bool isBound() const override { return bool(m_FollowObject); }
private:
    Ref<SceneObject> m_FollowObject;
};

// The position on the UI plane that covers a point in the world.
Vec3 ScenePosToUIPos(Vec3 world);
} // namespace game
