#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "framework/Engine.h"

namespace game {
// Entries that slide out from under a button and back, in m_Direction; an arrow turns with them. They are children of
// m_ContextRoot. A tap on one, or beside them, folds all in again.
class PopupMenu : public Component {
    COMPONENT(PopupMenu, Component, m_Direction, m_ContextRoot, m_AnimSpeed, m_ControllerButton, m_DirImage, m_Shade,
              m_gap)
public:
    enum class State { kNone, kPull, kPop }; // kPop: it is open

    // Which children are in use, the nearest to the button first.
    void SetEntries(std::vector<Ref<SceneObject>> entries);
    // Or one after another, from the last child on: takes the next free one for a click, and gives its text. Absent or
    // false when all are in use.
    Ref<SceneObject> AddCustomSubButton(Run<> click);
    bool AddSubButton(std::string_view label, Run<> click);
    void SetControllerButtonText(std::string_view text); // on the thing "Text" below the menu's own button
    void ResetSubButtons() { SetEntries({}); }

    void Pop(); // from where the entries are, as the next
    void Pull();
    void Fold(); // at once, for a panel that opens: its closing has stopped the entries on their way back
    void Toggle() { isOpen() ? Pull() : Pop(); }
    bool isOpen() const { return m_CurrentState == State::kPop; }
    Ref<SceneObject> contextRoot() const { return m_ContextRoot; }
protected:
    void OnCreate() override;

    float m_start = 5; // from the button to the first entry
private:
    float Move(const Ref<SceneObject>& entry, Vec3 to, bool isLeaving) const; // seconds
    void Finish(State state, float turn, float seconds);

    Vec3 m_Direction{0, 1, 0};
    Ref<SceneObject> m_ContextRoot;
    float m_AnimSpeed = 200; // units a second
    Ref<engine::Button> m_ControllerButton;
    Maybe<SceneObject> m_DirImage;
    Maybe<engine::Button> m_Shade; // lies behind the open menu
    float m_gap = 0;               // from one entry to the next
    State m_CurrentState = State::kNone;
    std::vector<Ref<SceneObject>> m_entries;
};

// A menu that works from its template alone: all its children are entries.
class CustomPopopMeau : public PopupMenu {
    COMPONENT(CustomPopopMeau, PopupMenu)
protected:
    void OnCreate() override;
};

// Things that go to one place while it is open and to another while it isn't.
class PopupAction : public Component {
    COMPONENT(PopupAction, Component, m_items, m_open, m_closed, m_speeds, m_arrows, m_AnimSpeed, m_ControlButton)
public:
    void Pop() { Move(true); }
    void Pull() { Move(false); }
protected:
    void OnCreate() override;
private:
    void Move(bool opens);

    std::vector<Ref<SceneObject>> m_items;
    std::vector<Vec3> m_open, m_closed;     // local places, one for each
    std::vector<float> m_speeds;            // of each; none: m_AnimSpeed
    std::vector<Ref<SceneObject>> m_arrows; // of each, if they have any; they turn with it
    float m_AnimSpeed = 200;
    Maybe<engine::Button> m_ControlButton;
    bool m_isOpen = false;
};

// Gives way a little while it is pressed.
class PopButton : public Component, public engine::PointerHandler {
    COMPONENT(PopButton, Component, m_ClickDownScale, m_NormalScale)
public:
    void OnPointerDown() override { object().SetLocalScale(m_ClickDownScale); }
    void OnPointerUp() override { object().SetLocalScale(m_NormalScale); }
private:
    Vec3 m_ClickDownScale{0.95f}, m_NormalScale{1};
};
} // namespace game
