#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
enum class MsgBoxUIStyle { // bit flags; every box has one centred button or two
    NONE = 0,
    ShowTitle = 1,
    ShowContext = 2,
    ShowOneButton = 4,
    ShowTwoButton = 8,
    S_Title_Ok = 5,
    S_Context_OK = 6,
    S_Title_Context_OK = 7,
    S_Title_YesNo = 9,
    S_Context_YesNo = 10,
    Default = 11,
};

// A question or a message on top of everything that is open:
//     MsgBox{.m_Title = …, .m_Context = …, .m_OkListener = {this, &X::Leave}}.Show();
// Its texts must be translated already. A new box replaces an open one.
struct MsgBox {
    std::string m_Title, m_Context;
    MsgBoxUIStyle m_UIStyle = MsgBoxUIStyle::Default;
    std::string m_OKButtonTitle, m_CancelButtonTitle; // empty: the default words
    Run<> m_OkListener, m_CancelListener;             // called after the box has closed
    bool m_BackKeyCancels = true;                     // false: with two buttons, it closes the box without an answer
    std::string picture;                              // a sprite beside the text
    bool m_IsModal = true;                            // dims the panels below and blocks their touches

    void Show() const;
};

class MsgBoxPanel : public PanelOf<Panels::MsgBoxPanel, AbstractAnimPanel> {
    COMPONENT(MsgBoxPanel, AbstractAnimPanel, m_Title, m_Context, m_Picture, m_OkButton, m_CancelButton, m_CenterButton,
              m_TxtOk, m_TxtCancel, m_TxtCenter)
public:
    bool closesOnBackKey() const override { return true; }
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(MsgBox box) override;
    void OnPanelHideComplete() override;
private:
    void Choose(Run<> answer);
    void OnOk() { Choose(m_box.m_OkListener); }
    void OnCancel() { Choose(m_box.m_CancelListener); }

    Ref<engine::Text> m_Title, m_Context, m_TxtOk, m_TxtCancel, m_TxtCenter;
    Ref<engine::Image> m_Picture;
    Ref<engine::Button> m_OkButton, m_CancelButton, m_CenterButton;
    MsgBox m_box;
    Run<> m_answer;
};
} // namespace game
