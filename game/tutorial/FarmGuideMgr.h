#pragma once
#include "framework/core/EventSystem.h"
#include "framework/core/Singleton.h"

namespace game {
struct WorldStep;

// Two arrows in the world: one hovers over the goal, one lies at the player's feet and points there while it is far. Some
// steps of the tutorial have their place in the world: this one shows the way there, and tells when their goal is reached.
class FarmGuideMgr : public TMonoSingleton<FarmGuideMgr> {
    COMPONENT(FarmGuideMgr, Component)
public:
    void Init();
    void StartGuide(const Ref<SceneObject>& target, float height); // until the target has gone
    void HideAllArrow();                                           // and nothing is answered any more
    void EndStep(int step);                                        // it has ended, or pauses
protected:
    void OnFrame(float seconds) override;
    void OnLateFrame(float seconds) override; // when the player has moved
private:
    void OnGuideCommandStart(int id);
    void Answer(const Args& args);

    Ref<SceneObject> m_GoArrowMan, m_GoArrowGuidePos, m_Target;
    float m_Height = 0;
    const WorldStep* m_Step = nullptr;
    float m_age = 0; // seconds since the goal was looked up
    EventRegisterHelper m_Goal;
};
} // namespace game
