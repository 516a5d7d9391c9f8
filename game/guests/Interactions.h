#pragma once
#include <vector>

#include "engine/physics/Collider.h"
#include "framework/Engine.h"

// Things that the player can interact with. RoleInteractComponent carries out the interaction.
namespace game {
// Whether its object can be used now.
class InteractableBuildingCtrller : public Component {
    COMPONENT(InteractableBuildingCtrller, Component, m_IsReady)
public:
    bool isReady() const { return m_IsReady; }
private:
    bool m_IsReady = true;
};

// A seat. The player sits down after stopping in front of it.
class SitInteractionCtrller : public Component {
    COMPONENT(SitInteractionCtrller, Component, m_SitPoint)
protected:
    void OnCreate() override;
    void OnTriggerStay(engine::Collider& other) override;
private:
    Ref<SceneObject> m_SitPoint;
    bool m_Sitting = false; // someone has been sent to the seat and hasn't stood up yet
};

// A fence. The player jumps over it when running into it.
class WallInteractionCtrller : public Component {
    COMPONENT(WallInteractionCtrller, Component, m_TrsSideA, m_TrsSideB, m_TrsHighPoint)
protected:
    void OnTriggerEnter(engine::Collider& other) override;
private:
    Ref<SceneObject> m_TrsSideA, m_TrsSideB, m_TrsHighPoint;
};

// One of the places on a prop to play with.
class PlayableInterMono : public Component {
    COMPONENT(PlayableInterMono, Component)
};

// A prop to play with. A player who stops at it is moved to the nearest place on it, and to its exit afterwards, in a
// puff of smoke.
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
