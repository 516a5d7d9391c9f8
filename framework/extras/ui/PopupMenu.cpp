#include "framework/extras/ui/PopupMenu.h"

#include <algorithm>
#include <utility>

#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/core/EngineEventID.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIFinder.h"
#include "framework/ui/UIMgr.h"

namespace game {
static constexpr engine::Ease EASE = engine::Ease::OutQuad;

void PopupMenu::OnCreate()
{
    m_ControllerButton->onClick.Add({this, &PopupMenu::Toggle});
    if (m_Shade)
        m_Shade->onClick.Add({this, &PopupMenu::Pull});
    for (const Ref<SceneObject>& entry : m_ContextRoot->children()) {
        entry->SetActive(false);
        if (const Ref<engine::Button> button = entry->Find<engine::Button>())
            button->onClick.Add({this, &PopupMenu::Pull});
    }
    Finish(State::kNone, 0, 0);
}

void PopupMenu::SetControllerButtonText(std::string_view text)
{
    UIFinder::Find<engine::Text>(&m_ControllerButton->object(), "Text")->SetText(std::string(text));
}

void PopupMenu::SetEntries(std::vector<Ref<SceneObject>> entries)
{
    if (entries == m_entries)
        return;
    for (const Ref<SceneObject>& entry : std::exchange(m_entries, std::move(entries)))
        if (std::ranges::find(m_entries, entry) == m_entries.end())
            entry->SetActive(false);
    if (isOpen())
        Pop();
}

Ref<SceneObject> PopupMenu::AddCustomSubButton(Run<> click)
{
    const int free = m_ContextRoot->childCount() - 1 - int(m_entries.size());
    if (free < 0)
        return nullptr;
    const Ref<SceneObject> entry = m_ContextRoot->child(free);
    m_entries.push_back(entry);
    if (const Ref<engine::Button> button = entry->Find<engine::Button>()) {
        button->onClick.Clear();
        button->onClick.Add({this, &PopupMenu::Pull});
        button->onClick.Add(std::move(click));
    }
    return entry;
}

bool PopupMenu::AddSubButton(std::string_view label, Run<> click)
{
    const Ref<SceneObject> entry = AddCustomSubButton(std::move(click));
    if (entry)
        entry->FindBelow<engine::Text>()->SetText(std::string(label));
    return bool(entry);
}

void PopupMenu::Pop()
{
    Vec3 position = m_Direction * m_start;
    float seconds = 0;
    for (const Ref<SceneObject>& entry : m_entries) {
        position += m_Direction * (Vec3(engine::RectTransform::Of(*entry)->size(), 0) + m_gap);
        entry->SetActive(true);
        seconds = Move(entry, position, false);
    }
    Finish(State::kPop, 180, seconds);
    UIMgr::S().ClosePanelAsUIID(Panels::TipPanel); // it would cover the entries
    Send(Events::OnPanelUpdate);                   // code that waits for a widget may find it now
}

void PopupMenu::Pull()
{
    if (!isOpen())
        return;
    float seconds = 0;
    for (const Ref<SceneObject>& entry : m_entries)
        seconds = Move(entry, Vec3(0), true);
    Finish(State::kPull, 0, seconds);
}

void PopupMenu::Fold()
{
    for (const Ref<SceneObject>& entry : m_entries) {
        engine::KillTweens(entry);
        entry->SetLocalPosition(Vec3(0));
        entry->SetActive(false);
    }
    Finish(State::kNone, 0, 0);
}

float PopupMenu::Move(const Ref<SceneObject>& entry, Vec3 to, bool isLeaving) const
{
    const float seconds = glm::distance(entry->localPosition(), to) / m_AnimSpeed;
    engine::KillTweens(entry);
    engine::Tween tween = MoveLocalTo(entry, to, seconds).With(EASE).Unscaled();
    if (isLeaving)
        tween.Then({entry.get(), [entry] { entry->SetActive(false); }});
    return seconds;
}

void PopupMenu::Finish(State state, float turn, float seconds)
{
    m_CurrentState = state;
    if (m_Shade)
        m_Shade->object().SetActive(isOpen());
    if (m_DirImage)
        RotateTo(m_DirImage, {0, 0, turn}, seconds).Unscaled();
}

void CustomPopopMeau::OnCreate()
{
    m_start = 4;
    PopupMenu::OnCreate();
    std::vector<Ref<SceneObject>> entries = contextRoot()->children();
    std::ranges::reverse(entries); // the last one is next to the button
    SetEntries(std::move(entries));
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
        const float speed = i < m_speeds.size() ? m_speeds[i] : m_AnimSpeed;
        const float seconds = glm::distance(m_items[i]->localPosition(), places[i]) / speed;
        engine::KillTweens(m_items[i]);
        MoveLocalTo(m_items[i], places[i], seconds).With(EASE);
        if (i < m_arrows.size())
            RotateTo(m_arrows[i], {0, 0, opens ? 180 : 0}, seconds);
    }
}
} // namespace game
