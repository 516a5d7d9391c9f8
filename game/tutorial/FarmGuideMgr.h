#pragma once
#include "framework/core/EventSystem.h"
#include "framework/core/Singleton.h"

namespace game {
struct WorldStep;

// Two arrows in the world: one hovers over the goal, one lies at the player's feet and points there while it is far. Some
// steps of the tutorial are answered from the world: this one shows where their goal is, and tells when it is reached.
class FarmGuideMgr : public TMonoSingleton<FarmGuideMgr> {
    COMPONENT(FarmGuideMgr, Component)
public:
    void Init();
    void StartGuide(const Ref<SceneObject>& target, float height); // until the target has gone
    void HideAllArrow();                                           // and nothing is answered any more

    // Where the player has to go: the pad of a locked building, else this part of it, or its middle.
    static Ref<SceneObject> PlaceAt(int building, std::string_view part = "");
protected:
    void OnLateFrame(float seconds) override; // when the player has moved
private:
    void OnGuideCommandStart(const Args& args);
    void Answer(const Args& args);

    Ref<SceneObject> m_GoArrowMan, m_GoArrowGuidePos, m_Target;
    float m_Height = 0;
    const WorldStep* m_Step = nullptr;
    EventRegisterHelper m_Goal;
};
} // namespace game
