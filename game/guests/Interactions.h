#pragma once
#include <vector>

#include "engine/physics/Collider.h"
#include "framework/Engine.h"

// Things that ask the player to do something with them. He does it in RoleInteractComponent.
namespace game {
// Tells whether its thing can be used now.
class InteractableBuildingCtrller : public Component {
    COMPONENT(InteractableBuildingCtrller, Component, m_IsReady)
public:
    bool isReady() const { return m_IsReady; }
private:
    bool m_IsReady = true;
};

// Who comes to rest before it sits down.
class SitInteractionCtrller : public Component {
    COMPONENT(SitInteractionCtrller, Component, m_SitPoint)
protected:
    void OnCreate() override;
    void OnTriggerStay(engine::Collider& other) override;
private:
    Ref<SceneObject> m_SitPoint;
    bool m_Sitting = false; // somebody has been asked, and hasn't stood up yet
};

// Who runs against it jumps across.
class WallInteractionCtrller : public Component {
    COMPONENT(WallInteractionCtrller, Component, m_TrsSideA, m_TrsSideB, m_TrsHighPoint)
protected:
    void OnTriggerEnter(engine::Collider& other) override;
private:
    Ref<SceneObject> m_TrsSideA, m_TrsSideB, m_TrsHighPoint;
};

// One place of a prop to play with.
class PlayableInterMono : public Component {
    COMPONENT(PlayableInterMono, Component)
};

// Who comes to rest at it takes its nearest place. When he has had enough, he is put down at its exit in a puff.
class PlayableInteractionCtrller : public Component {
    COMPONENT(PlayableInteractionCtrller, Component, m_ExitPoint)
protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnTriggerStay(engine::Collider& other) override;
private:
    void OnRoleStandUp(const Ref<SceneObject>& role);

    Maybe<SceneObject> m_ExitPoint;
    std::vector<Ref<PlayableInterMono>> m_InterPoints;
    Ref<InteractableBuildingCtrller> m_BuildCtrl;
    bool m_Playing = false;
};
} // namespace game
