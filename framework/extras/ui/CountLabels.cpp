#include "framework/extras/ui/CountLabels.h"

#include "engine/ui/RectTransform.h"
#include "framework/core/DateFormatHelper.h"
#include "framework/core/Timer.h"

namespace game {
static void TakeOwn(Maybe<engine::Text>& label, const Component& component)
{
    if (!label)
        label = component.object().Find<engine::Text>();
}

void TimeLabel::OnCreate()
{
    TakeOwn(m_TimeLabel, *this);
    Timer::S().Post2Really({this, [this] { ShowTime(); }}, 1, -1);
    ShowTime();
}

void TimeLabel::SetTime(int seconds)
{
    if (seconds != m_Time)
        m_HasTimeReach = false;
    m_Time = seconds;
    ShowTime();
}

void TimeLabel::ShowTime()
{
    if (!m_IsRunning || !m_TimeLabel)
        return;
    m_Time += m_TimeMode == TimeMode::CoundDown ? -1 : 1;
    const int shown = m_ZeroPretect ? std::max(0, m_Time) : m_Time;
    m_TimeLabel->SetText(CustomFormater ? CustomFormater(shown) : DateFormatHelper::FormatMaxUnitTimeOutTwo(shown));
    if (m_Time < 0 && !std::exchange(m_HasTimeReach, true))
        OnTimeReach();
}

void NumberUpdateAnim::OnCreate() { TakeOwn(m_ShowNumberLabel, *this); }

void NumberUpdateAnim::Show(const BigInteger& number)
{
    m_Number = number;
    if (m_ShowNumberLabel)
        m_ShowNumberLabel->SetText(m_Unit + (CustomFormater ? CustomFormater(number) : number.ToString()));
}

void NumberUpdateAnim::InitLabel(const BigInteger& number, std::string unit)
{
    m_Unit = std::move(unit);
    m_IsChange = false;
    Show(number);
}

void NumberUpdateAnim::SetTargetValue(const BigInteger& number, float seconds)
{
    if (number == m_Number)
        return;
    m_TargetNumber = number;
    if (std::exchange(m_IsChange, true))
        return;
    m_StepValue = number - m_Number;
    m_Duration = seconds;
    m_Passtime = 0;
}

void NumberUpdateAnim::OnFrame(float seconds)
{
    if (!m_IsChange || seconds <= 0)
        return;
    m_Passtime += seconds;
    m_IsChange = m_Passtime < m_Duration;
    Show(m_IsChange ? m_Number + m_StepValue / std::int64_t(m_Duration / seconds) : m_TargetNumber);
}

void TextCountChanger::OnCreate() { TakeOwn(m_Label, *this); }

void TextCountChanger::SetCount(int count, bool animate)
{
    if (m_Count > 0 && animate && m_Label) {
        m_Tweener.Kill();
        const Ref<SceneObject> target = m_Label->object();
        m_Tweener = engine::Sequence({ScaleTo(target, 1.2f, 0.3f), ScaleTo(target, 1, 0.2f)});
    }
    m_Count = count;
    if (m_Label)
        m_Label->SetText(CustomFormater ? CustomFormater(count) : std::to_string(count));
}

void MultiStepProgressBar::OnCreate()
{
    const auto own = object().Find<engine::RectTransform>();
    if (!m_Precents.empty() || !own)
        return;
    for (const Ref<engine::Image>& image : m_TargetImages)
        m_Precents.push_back(image->rect().size().x / std::max(1.0f, own->size().x));
}

void MultiStepProgressBar::SetProgress(float progress)
{
    m_Progress = std::clamp(progress, 0.0f, 1.0f);
    float before = 0;
    for (std::size_t i = 0; i < std::min(m_TargetImages.size(), m_Precents.size()); before += m_Precents[i++])
        if (m_TargetImages[i] && m_Precents[i] > 0)
            m_TargetImages[i]->SetFill((m_Progress - before) / m_Precents[i]);
}

void ProgressPositionSetter::SetProgress(float progress)
{
    if (m_Target)
        m_Target->SetLocalPosition(m_StartLocalPosition + (m_EndLocalPosition - m_StartLocalPosition) * progress);
}
} // namespace game
