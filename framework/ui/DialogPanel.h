#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// A dialog. It dims everything behind it, and its button or the back key closes it.
class DialogPanel : public AbstractAnimPanel {
    COMPONENT(DialogPanel, AbstractAnimPanel, m_BtnClose)
public:
    static inline std::string s_OpenSound;

    bool closesOnBackKey() const override { return true; }
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    virtual void OnClickClose() { HideSelfWithAnim(); } // also called by the back key
    void OnPanelHideComplete() override { CloseSelfPanel(); }
    void PrepareView() override;
    void ShowView() override;

    Ref<engine::Button> m_BtnClose; // templates without one set it to null
};
} // namespace game
