#pragma once
#include <memory>
#include <vector>

#include "framework/ui/AbstractPanel.h"

namespace game {
// Panels that lead from one to the next: only the last one is seen, and closing it shows the one before again. Its owner
// keeps it for as long as the chain may be used.
class PanelChain {
public:
    void Open(Key panel, Ref<AbstractPanel> master = {}, Args args = {}); // with a master it closes with that one, too
    void SetParam(int step, Args args);                                   // what it opens with from the next time on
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
