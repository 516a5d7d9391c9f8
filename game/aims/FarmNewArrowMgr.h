#pragma once
#include "engine/render/LineRenderer.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// A line on the ground that leads the player to a place, always from where he stands.
class FarmNewArrowMgr : public TMonoSingleton<FarmNewArrowMgr> {
    COMPONENT(FarmNewArrowMgr, Component)
public:
    void Init(); // shows again what was shown at the end of the last game

    // To one of the first map's places, by number; remembered over a restart. -1 for none.
    void SetCurrentGuide(bool isOpen, int place);
    void SetCurGuideByPos(bool isOpen, Vec3 position); // until the end of the game
    void LeadTo(Vec3 position);                        // until he is there …
    void StopLeading();                                // … or needn't go there any more
    bool isLeading() const { return m_NeedPath && m_EndsThere; }
    Vec3 target() const { return m_TargetPos; }
protected:
    void OnFrame(float seconds) override;
private:
    void FindWay();

    Ref<engine::LineRenderer> m_LineRender;
    Vec3 m_TargetPos{0};
    bool m_NeedPath = false, m_EndsThere = false;
    float m_age = 0; // of the way that is drawn, in seconds
};
} // namespace game
