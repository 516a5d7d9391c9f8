#include "game/battle/BattleSettlePanel.h"

#include "framework/data/AudioMgr.h"
#include "game/battle/KorvinBattleMgr.h"
#include "game/core/AudioID.h"
#include "game/tables/BattleTables.h"

namespace game {
void BattleSettlePanel::OnUIInit() { m_BtnDouble->onClick.Add({this, &BattleSettlePanel::OnClickDouble}); }

void BattleSettlePanel::OnPanelOpen(const Args& args)
{
    const bool hasWon = args.Bool(0);
    m_LevelConf = TDBattleLevelConfTable::GetData(args.Int(1));
    m_ObjRootWin->SetActive(hasWon);
    m_ObjRootLose->SetActive(!hasWon);
    m_BtnDouble->object().SetActive(m_LevelConf && m_LevelConf->rewardDouble > 0);
    ShowPrize(1);
    AudioMgr::S().PlaySound(hasWon ? AudioID::AUDIO_WIN : AudioID::AUDIO_FAIL);
}

void BattleSettlePanel::ShowPrize(int times)
{
    m_ItemGem->SetInfo(m_LevelConf ? times * m_LevelConf->rewardGem : 0);
    m_ItemChest->SetInfo(m_LevelConf ? times * m_LevelConf->rewardChest : 0);
}

void BattleSettlePanel::OnClickDouble() {}

void BattleSettlePanel::OnPanelHideComplete()
{
    KorvinBattleMgr::S().CancelBattle(); // which closes it, too, behind the curtains
}
} // namespace game
