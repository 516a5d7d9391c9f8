#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "framework/Engine.h"

namespace game {
// Entries that slide out from under a button and back, in m_Direction; an arrow turns with them. The entries are the
// children of m_ContextRoot, of which the last one comes out nearest to the button. A tap on one folds all in again.
class PopupMenu : public Component {
    COMPONENT(PopupMenu, Component, m_Direction, m_ContextRoot, m_AnimSpeed, m_ControllerButton, m_DirImage, m_gap)
public:
    enum class State { kNone, kPull, kPop }; // kPop: it is open

    // Fills the next free entry; its click, too. Absent when all are in use.
    Ref<SceneObject> AddCustomSubButton(Run<> click);
    bool AddSubButton(std::string_view label, Run<> click); // and the text below it
    void ResetSubButtons();                                 // none is in use any more

    void Pop();  // open, from where the entries are
    void Pull(); // closed
    void Toggle() { m_CurrentState == State::kPop ? Pull() : Pop(); }
    bool isOpen() const { return m_CurrentState == State::kPop; }
    Signal<bool> onChange; // open or closed
protected:
    void OnCreate() override;
private:
    SceneObject& entry(int i) const;                              // the nearest first
    float Move(SceneObject& part, Vec3 to, bool isLeaving) const; // seconds

    Vec3 m_Direction{0, 1, 0};
    Ref<SceneObject> m_ContextRoot;
    float m_AnimSpeed = 200; // units a second
    Ref<engine::Button> m_ControllerButton;
    Maybe<SceneObject> m_DirImage;
    float m_gap = 0; // from one entry to the next
    State m_CurrentState = State::kNone;
    int m_ButtonCount = 0;
};

// Things that go to one place while it is open and to another while it isn't.
class PopupAction : public Component {
    COMPONENT(PopupAction, Component, m_items, m_open, m_closed, m_AnimSpeed, m_ControlButton)
public:
    void Pop() { Move(true); }
    void Pull() { Move(false); }
protected:
    void OnCreate() override;
private:
    void Move(bool opens);

    std::vector<Ref<SceneObject>> m_items;
    std::vector<Vec3> m_open, m_closed; // local places, one for each
    float m_AnimSpeed = 200;
    Maybe<engine::Button> m_ControlButton;
    bool m_isOpen = false;
};
} // namespace game
