#include "game/battle/BattleDialog.h"

#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void BattleDialog::OnOpen()
{
    m_BtnClose->onClick.Add({this, &BattleDialog::OnClickClose});
    OpenDependPanel(EngineUI::MaskPanel, -1);
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
}

BackKeyCodeResult BattleDialog::OnBackKeyDown()
{
    OnClickClose();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}
} // namespace game
