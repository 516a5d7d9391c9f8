#pragma once
#include <memory>
#include <vector>

#include "framework/ui/AbstractPanel.h"

namespace game {
// A chain of panels: only the last one is visible, and closing it shows the previous one again. The owner must keep
// this object for as long as the chain is in use.
class PanelChain {
public:
    void Open(Key panel, Ref<AbstractPanel> master = {}, Args args = {}); // closes with its master, if it has one
    void SetParam(int step, Args args);                                   // arguments for the next opening
    void CloseTopPanel();
    void CloseRootPanel();
    int panelCount() const { return int(m_Stack.size()); }

    Ref<AbstractPanel> rootPanel; // set by the owner, for CloseRootPanel
private:
    class OpenAction : public Object {
    public:
        OpenAction(Key panel, Ref<AbstractPanel> master, Args args)
            : m_UIID(panel), m_MasterPanel(master), m_hasMaster(master), m_Args(std::move(args))
        {}
        void SetParam(Args args) { m_Args = std::move(args); }
        void Show();
        void Hide();
        void Close();
    private:
        Key m_UIID;
        Ref<AbstractPanel> m_Panel, m_MasterPanel;
        bool m_hasMaster, m_VisibleFlag = true;
        Args m_Args;
    };
    std::vector<std::unique_ptr<OpenAction>> m_Stack;
};
} // namespace game
