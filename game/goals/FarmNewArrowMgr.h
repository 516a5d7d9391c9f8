#pragma once
#include "engine/render/LineRenderer.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// A trail on the ground from the player's current position to a target.
class FarmNewArrowMgr : public TMonoSingleton<FarmNewArrowMgr> {
    COMPONENT(FarmNewArrowMgr, Component)
public:
    void Init(); // restores the trail of the last session

    // Leads to one of the numbered places on the first map; -1 for none. Survives a restart.
    void SetCurrentGuide(bool isOpen, int place);
    void SetCurGuideByPos(bool isOpen, Vec3 position); // lost on restart
    void LeadTo(Vec3 position);                        // until the player arrives …
    void StopLeading();                                // … or no longer needs to go there
    bool isLeading() const { return m_NeedPath && m_EndsOnArrival; }
    Vec3 target() const { return m_TargetPos; }
protected:
    void OnFrame(float seconds) override;
private:
    void UpdateTrail();

    Ref<engine::LineRenderer> m_LineRender;
    Vec3 m_TargetPos{0};
    bool m_NeedPath = false, m_EndsOnArrival = false;
    float m_trailAge = 0; // of the drawn trail, in seconds
};
} // namespace game
