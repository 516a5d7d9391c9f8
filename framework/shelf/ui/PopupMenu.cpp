#include "framework/shelf/ui/PopupMenu.h"

#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

namespace game {
static constexpr engine::Ease EASE = engine::Ease::OutQuad;

void PopupMenu::OnCreate()
{
    m_ControllerButton->onClick.Add({this, &PopupMenu::Toggle});
    for (const Ref<SceneObject>& entry : m_ContextRoot->children())
        entry->SetActive(false);
}

SceneObject& PopupMenu::entry(int i) const { return m_ContextRoot->child(m_ContextRoot->childCount() - 1 - i); }

Ref<SceneObject> PopupMenu::AddCustomSubButton(Run<> click)
{
    if (m_ButtonCount == m_ContextRoot->childCount())
        return nullptr;
    SceneObject& added = entry(m_ButtonCount++);
    if (const Ref<engine::Button> button = added.Find<engine::Button>()) {
        button->onClick.Clear();
        button->onClick.Add({this, &PopupMenu::Pull});
        button->onClick.Add(std::move(click));
    }
    return added;
}

bool PopupMenu::AddSubButton(std::string_view label, Run<> click)
{
    const Ref<SceneObject> added = AddCustomSubButton(std::move(click));
    if (added)
        added->FindBelow<engine::Text>()->SetText(std::string(label));
    return bool(added);
}

void PopupMenu::ResetSubButtons()
{
    Pull();
    m_ButtonCount = 0;
}

void PopupMenu::Pop()
{
    constexpr float START = 5;
    m_CurrentState = State::kPop;
    Vec3 place = m_Direction * START;
    float seconds = 0;
    for (int i = 0; i < m_ButtonCount; ++i) {
        place += m_Direction * (Vec3(engine::RectTransform::Of(entry(i))->size(), 0) + m_gap);
        entry(i).SetActive(true);
        seconds = Move(entry(i), place, false);
    }
    if (m_DirImage)
        RotateTo(m_DirImage, {0, 0, 180}, seconds);
    onChange(true);
}

void PopupMenu::Pull()
{
    if (m_CurrentState != State::kPop)
        return;
    m_CurrentState = State::kPull;
    float seconds = 0;
    for (int i = 0; i < m_ButtonCount; ++i)
        seconds = Move(entry(i), Vec3(0), true);
    if (m_DirImage)
        RotateTo(m_DirImage, Vec3(0), seconds);
    onChange(false);
}

float PopupMenu::Move(SceneObject& part, Vec3 to, bool isLeaving) const
{
    const float seconds = glm::distance(part.localPosition(), to) / m_AnimSpeed;
    engine::KillTweens(Ref<Object>(part));
    engine::Tween way = MoveLocalTo(part, to, seconds).With(EASE).Unscaled();
    if (isLeaving)
        way.Then({&part, [&part] { part.SetActive(false); }});
    return seconds;
}

void PopupAction::OnCreate()
{
    if (m_ControlButton)
        m_ControlButton->onClick.Add({this, [this] { Move(!m_isOpen); }});
    Pop();
}

void PopupAction::Move(bool opens)
{
    if (m_isOpen == opens)
        return;
    m_isOpen = opens;
    const std::vector<Vec3>& places = opens ? m_open : m_closed;
    for (std::size_t i = 0; i < std::min(places.size(), m_items.size()); ++i) {
        engine::KillTweens(m_items[i]);
        MoveLocalTo(m_items[i], places[i], glm::distance(m_items[i]->localPosition(), places[i]) / m_AnimSpeed)
            .With(EASE);
    }
}
} // namespace game
