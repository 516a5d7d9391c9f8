#pragma once
#include "framework/ui/AbstractPanel.h"

namespace game {
// A part of a panel that is built when it is needed: a tab, a repeated block. It opens and closes with the panel. Its
// template, with such a component on its root, is known to UIDataTable like that of a panel.
class PanelPage : public Component {
    COMPONENT(PanelPage, Component)
public:
    enum class Count { Any, One }; // One: what is there already is given again

    // Builds a page below a part of a panel. Absent, after a log line, when there is no such page.
    static Ref<PanelPage> AttachPage(AbstractPanel& panel, Key page, const Ref<SceneObject>& parent,
                                     Count count = Count::Any);
    static Ref<PanelPage> GetPage(const AbstractPanel& panel, Key page); // the first of its kind

    AbstractPanel& panel() const { return *m_panel; }
    bool hasOpen() const { return m_HasOpen; }
protected:
    virtual void OnUIInit() {} // once
    virtual void OnOpen() {}
    virtual void OnClose() {}

    void OnCreate() final;
private:
    void OnParentPanelEvent(const Args& message);
    void SetOpen(bool isOpen);

    Ref<AbstractPanel> m_panel;
    int m_UIID = -1;
    bool m_HasOpen = false;
};
} // namespace game
