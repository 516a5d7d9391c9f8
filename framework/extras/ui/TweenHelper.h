#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
struct TweenHelper {
    // Shows the text letter by letter.
    static engine::Tween DoText(const Ref<engine::Text>& label, std::string text, float secondsPerLetter);
    // Scales in, waits and scales out.
    static engine::Tween DoSpriteScale(const Ref<engine::Image>& image, Run<bool> finished, bool isWin);
    // Grows and shrinks back.
    static engine::Tween DoScale(const Ref<SceneObject>& target, float scale, float seconds, int loops);
};

struct TweenExtend {
    // Scroll to a position between 0 and 1; 0 is the left or lower end.
    static engine::Tween DoScrollHorizontal(const Ref<engine::ScrollView>& view, float to, float seconds);
    static engine::Tween DoScrollVertical(const Ref<engine::ScrollView>& view, float to, float seconds);
};

// Moves its object between two positions, on start or on request.
class PositionTweenBehaviour : public Component {
    COMPONENT(PositionTweenBehaviour, Component, m_AutoPlayOnStart, m_DelayTime, m_IsLocalPosition,
              m_AutoSyncStartPosition, m_AdjustStartPosition, m_StartPos, m_EndPosition, m_Duration, m_EaseMode, m_V0,
              m_V1)
public:
    void StartAnim(float delay = 0);
    void StopAnim() { m_Tweener.Kill(); } // leaves it where it is
    void SetStartPos(Vec3 position) { m_StartPos = position; }
    void SetEndPos(Vec3 position) { m_EndPosition = position; }
protected:
    void OnCreate() override;
    void OnStart() override;
private:
    Vec3 position() const { return m_IsLocalPosition ? object().localPosition() : object().position(); }

    bool m_AutoPlayOnStart = false, m_IsLocalPosition = true;
    bool m_AutoSyncStartPosition = false; // starts from the object's initial position
    bool m_AdjustStartPosition = true;    // each run starts at m_StartPos
    float m_DelayTime = 0, m_Duration = 0.6f;
    Vec3 m_StartPos{0}, m_EndPosition{0};
    engine::Ease m_EaseMode = engine::Ease::OutElastic;
    float m_V0 = 0.1f, m_V1 = 0.3f; // for local moves: how far it overshoots, and how long a swing takes
    engine::Tween m_Tweener;
};
} // namespace game
