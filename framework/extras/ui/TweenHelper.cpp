#include "framework/extras/ui/TweenHelper.h"

namespace game {
using engine::Ease, engine::Tween;

static std::vector<std::size_t> LetterEnds(std::string_view text) // of UTF-8
{
    std::vector<std::size_t> ends{0};
    for (std::size_t i = 1; i <= text.size(); ++i)
        if (i == text.size() || (text[i] & 0xC0) != 0x80)
            ends.push_back(i);
    return ends;
}

Tween TweenHelper::DoText(const Ref<engine::Text>& label, std::string text, float secondsPerLetter)
{
    if (!label || text.empty())
        return {};
    label->SetText("");
    const std::vector<std::size_t> ends = LetterEnds(text);
    const auto letters = float(ends.size() - 1);
    return engine::Animate(*label, 0, letters, letters * secondsPerLetter,
                           [label, text = std::move(text), ends](float count) {
                               label->SetText(text.substr(0, ends[std::size_t(count)]));
                           });
}

Tween TweenHelper::DoSpriteScale(const Ref<engine::Image>& image, Run<bool> finished, bool isWin)
{
    if (!image)
        return {};
    const Ref<SceneObject> target = image->object();
    const auto tell = [finished = std::move(finished), isWin] { finished(isWin); };
    return engine::Sequence({ScaleTo(target, 1, 0.8f), ScaleTo(target, 0, 0.8f).After(2)}).Then({image.get(), tell});
}

Tween TweenHelper::DoScale(const Ref<SceneObject>& target, float scale, float seconds, int loops)
{
    const Vec3 before = target->localScale();
    return engine::Sequence({ScaleTo(target, scale, seconds / 2).With(Ease::InSine),
                             ScaleTo(target, before, seconds / 2).With(Ease::OutSine)})
        .Repeat(loops);
}

Tween TweenExtend::DoScrollHorizontal(const Ref<engine::ScrollView>& view, float to, float seconds)
{
    return engine::Animate(*view, view->normalised().x, to, seconds, [view](float x) {
        view->SetNormalised({x, view->normalised().y});
    });
}

Tween TweenExtend::DoScrollVertical(const Ref<engine::ScrollView>& view, float to, float seconds)
{
    return engine::Animate(*view, view->normalised().y, to, seconds, [view](float y) {
        view->SetNormalised({view->normalised().x, y});
    });
}

void PositionTweenBehaviour::OnCreate()
{
    if (m_AutoSyncStartPosition)
        m_StartPos = position();
}

void PositionTweenBehaviour::OnStart()
{
    if (m_AutoPlayOnStart)
        StartAnim();
}

void PositionTweenBehaviour::StartAnim(float delay)
{
    if (m_AdjustStartPosition)
        m_IsLocalPosition ? object().SetLocalPosition(m_StartPos) : object().SetPosition(m_StartPos);
    m_Tweener = m_IsLocalPosition ? MoveLocalTo(object(), m_EndPosition, m_Duration)
                                  : MoveTo(object(), m_EndPosition, m_Duration);
    m_Tweener.With(m_EaseMode, m_IsLocalPosition ? engine::Overshoot{m_V0, m_V1} : engine::Overshoot{})
        .After(delay > 0 ? delay : m_DelayTime);
}
} // namespace game
