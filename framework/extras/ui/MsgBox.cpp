#include "framework/extras/ui/MsgBox.h"

#include "framework/data/LanguageTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
static bool has(MsgBoxUIStyle style, MsgBoxUIStyle part) { return (int(style) & int(part)) == int(part); }

void MsgBox::Show() const { UIMgr::S().OpenTopPanel(Panels::MsgBoxPanel, *this); }

void MsgBoxPanel::OnUIInit()
{
    m_OkButton->onClick.Add({this, &MsgBoxPanel::OnOk});
    m_CenterButton->onClick.Add({this, &MsgBoxPanel::OnOk});
    m_CancelButton->onClick.Add({this, &MsgBoxPanel::OnCancel});
}

void MsgBoxPanel::OnPanelOpen(MsgBox box)
{
    using enum MsgBoxUIStyle;
    std::exchange(m_answer, {})(); // answer of the previous box, which was still hiding
    m_box = std::move(box);
    const auto show = [](const auto& part, bool isSeen) { part->object().SetActive(isSeen); };
    const auto name = [](const Ref<engine::Text>& label, const std::string& title, std::string_view usual) {
        label->SetText(title.empty() ? TDLanguageTable::Get(usual) : title);
    };
    m_Title->SetText(m_box.m_Title);
    m_Context->SetText(m_box.m_Context);
    if (!m_box.picture.empty())
        m_Picture->SetSprite(FindSprite(m_box.picture));
    const bool hasTwo = has(m_box.m_UIStyle, ShowTwoButton);
    show(m_Title->object().parent()->Find<engine::RectTransform>(), has(m_box.m_UIStyle, ShowTitle));
    show(m_Context, has(m_box.m_UIStyle, ShowContext));
    show(m_Picture, !m_box.picture.empty());
    show(m_OkButton, hasTwo);
    show(m_CancelButton, hasTwo);
    show(m_CenterButton, !hasTwo && has(m_box.m_UIStyle, ShowOneButton));
    for (const Ref<engine::Text>& ok : {m_TxtOk, m_TxtCenter})
        name(ok, m_box.m_OKButtonTitle, "Msg_ok");
    name(m_TxtCancel, m_box.m_CancelButtonTitle, "Msg_cancel");
    if (m_box.m_IsModal)
        OpenDependPanel(Panels::MaskPanel, -1);
    else
        CloseDependPanel(EngineUI::MaskPanel);
}

BackKeyCodeResult MsgBoxPanel::OnBackKeyDown()
{
    const bool hasTwo = has(m_box.m_UIStyle, MsgBoxUIStyle::ShowTwoButton);
    Choose(!hasTwo ? m_box.m_OkListener : m_box.m_BackKeyCancels ? m_box.m_CancelListener : Run<>());
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}

// The answer is called after this box has closed, because it may show the next one.
void MsgBoxPanel::Choose(Run<> answer)
{
    m_answer = std::move(answer);
    HideSelfWithAnim();
}

void MsgBoxPanel::OnPanelHideComplete()
{
    CloseSelfPanel();
    std::exchange(m_answer, {})();
}
} // namespace game
