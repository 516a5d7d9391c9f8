#pragma once
#include "engine/ui/Canvas.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// Detects taps (press and release) outside all objects that belong to it.
class TipsBehaviour : public Component {
    COMPONENT(TipsBehaviour, Component)
public:
    void AddWhiteObject(Ref<SceneObject> inside); // the object and everything below it count as part of the tip
protected:
    virtual void OnClickEmptyArea() {}
    void OnCreate() override { AddWhiteObject(object()); }
    void OnFrame(float seconds) override;
private:
    bool CheckIsTouchInEmptyObject();

    std::vector<Ref<SceneObject>> m_WhiteObjectList;
    bool m_HasDown = false;
};

// Closes its panel on a tap outside it.
class TipsPanel : public TipsBehaviour {
    COMPONENT(TipsPanel, TipsBehaviour, m_CheckOnlyTop, m_UseAnimHide)
public:
    void SetOnClickEmptyListener(Run<> listener) { m_Listener = std::move(listener); } // instead of closing
protected:
    void SetPanel(AbstractPanel& panel) { m_Panel = panel; } // instead of the one on its own object
    void OnCreate() override;
    void OnClickEmptyArea() override;
private:
    Ref<AbstractPanel> m_Panel;
    Run<> m_Listener;
    bool m_CheckOnlyTop = true; // ignores taps while another panel is on top
    bool m_UseAnimHide = false;
    int m_PanelEventFrame = -1;
};
} // namespace game
