#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "framework/Engine.h"

namespace game {
// A menu whose entries slide out from under a button in m_Direction, and back; an arrow turns with them. The entries
// are children of m_ContextRoot. A tap on one of them, or outside, closes the menu.
class PopupMenu : public Component {
    COMPONENT(PopupMenu, Component, m_Direction, m_ContextRoot, m_AnimSpeed, m_ControllerButton, m_DirImage, m_Shade,
              m_gap)
public:
    enum class State { kNone, kPull, kPop }; // kPop: it is open

    // Sets the children in use, starting with the one nearest to the button.
    void SetEntries(std::vector<Ref<SceneObject>> entries);
    // Adds entries one by one, from the last child on. Absent or false if all are in use.
    Ref<SceneObject> AddCustomSubButton(Run<> click);
    bool AddSubButton(std::string_view label, Run<> click);
    void SetControllerButtonText(std::string_view text); // of the child "Text" of the menu's button
    void ResetSubButtons() { SetEntries({}); }

    void Pop(); // starts from the entries' current positions; so does Pull
    void Pull();
    void Fold(); // without animation. For a panel that opens: its closing may have interrupted Pull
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

// A menu that needs no code: all children in its template are entries.
class CustomPopopMeau : public PopupMenu {
    COMPONENT(CustomPopopMeau, PopupMenu)
protected:
    void OnCreate() override;
};

// Moves items between two sets of positions when it opens and closes.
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
    std::vector<Vec3> m_open, m_closed;     // local positions, one per item
    std::vector<float> m_speeds;            // per item; m_AnimSpeed if missing
    std::vector<Ref<SceneObject>> m_arrows; // per item, optional; they turn with the movement
    float m_AnimSpeed = 200;
    Maybe<engine::Button> m_ControlButton;
    bool m_isOpen = false;
};

// Shrinks a little while pressed.
class PopButton : public Component, public engine::PointerHandler {
    COMPONENT(PopButton, Component, m_ClickDownScale, m_NormalScale)
public:
    void OnPointerDown() override { object().SetLocalScale(m_ClickDownScale); }
    void OnPointerUp() override { object().SetLocalScale(m_NormalScale); }
private:
    Vec3 m_ClickDownScale{0.95f}, m_NormalScale{1};
};
} // namespace game
