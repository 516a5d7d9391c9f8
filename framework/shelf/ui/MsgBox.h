#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
enum class MsgBoxUIStyle { // bits; every box has one button in the middle or two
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

// A question or a piece of news, above all that is open:
//     MsgBox{.m_Title = …, .m_Context = …, .m_OkListener = {this, &X::Leave}}.Show();
// Its texts are those that the player reads. A later box takes the place of an open one.
struct MsgBox {
    std::string m_Title, m_Context;
    MsgBoxUIStyle m_UIStyle = MsgBoxUIStyle::Default;
    std::string m_OKButtonTitle, m_CancelButtonTitle; // none: the usual words
    Run<> m_OkListener, m_CancelListener;             // once the box has gone
    bool m_BackKeyCancels = true;                     // false: it only closes the box, where both buttons do something
    std::string picture;                              // a sprite beside the text
    bool m_IsModal = true;                            // dims what is below and keeps touches from it

    void Show() const;
};

class MsgBoxPanel : public PanelOf<Panels::MsgBoxPanel, AbstractAnimPanel> {
    COMPONENT(MsgBoxPanel, AbstractAnimPanel, m_Title, m_Context, m_Picture, m_OkButton, m_CancelButton, m_CenterButton,
              m_TxtOk, m_TxtCancel, m_TxtCenter)
public:
    bool endsByBackKey() const override { return true; }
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
