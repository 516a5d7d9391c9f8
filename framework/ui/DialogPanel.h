#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// A dialog: it dims what is behind it, and leaves by its button or the back key.
class DialogPanel : public AbstractAnimPanel {
    COMPONENT(DialogPanel, AbstractAnimPanel, m_BtnClose)
public:
    static inline std::string s_OpenSound;

    bool endsByBackKey() const override { return true; }
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    virtual void OnClickClose() { HideSelfWithAnim(); } // the back key does the same
    void OnPanelHideComplete() override { CloseSelfPanel(); }
    void PrepareView() override;
    void ShowView() override;

    Ref<engine::Button> m_BtnClose; // a template without one says null
};
} // namespace game
