#include "game/duel/BattleStartPanel.h"

#include "framework/data/LanguageTable.h"
#include "game/duel/KorvinBattleMgr.h"
#include "game/ids/events/Duel.h"
#include "game/tables/BattleTables.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void BattleStartPanel::OnUIInit() { m_BtnStart->onClick.Add({this, &BattleStartPanel::OnClickStart}); }

void BattleStartPanel::OnPanelOpen(int stage)
{
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
    const TDBattleLevelConf* const level = TDBattleLevelConfTable::GetData(stage);
    if (!level)
        return;
    m_TxtLevel->SetText(TDLanguageTable::GetFormat("Battle_stage", level->id));
    m_ItemGem->SetInfo(level->rewardGem);
    m_ItemChest->SetInfo(level->rewardChest);
}

void BattleStartPanel::OnClickStart()
{
    SendEvent(Events::OnBattleStartConfirm);
    HideSelfWithAnim();
}

void BattleStartPanel::OnClickClose()
{
    HideSelfWithAnim();
    KorvinBattleMgr::S().CancelBattle();
}
} // namespace game
