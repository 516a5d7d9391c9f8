#include "game/duel/BattleGetChestPanel.h"

#include "framework/data/LanguageTable.h"
#include "framework/ui/FloatMessage.h"
#include "framework/ui/PriceButton.h"
#include "game/duel/BattleRewardItem.h"
#include "game/duel/KorvinBattleMgr.h"
#include "game/ids/Define.h"
#include "game/ids/events/Duel.h"
#include "game/records/PackMgr.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void BattleGetChestPanel::OnUIInit()
{
    m_BtnAdGet->onClick.Add({this, &BattleGetChestPanel::OnClickAdGet});
    m_BtnGemGet->onClick.Add({this, &BattleGetChestPanel::OnClickGemGet});
}

void BattleGetChestPanel::OnOpen()
{
    RegisterEvent(Events::OnBattleChestCountUpdate, &BattleGetChestPanel::OnBattleChestCountUpdate);
    RegisterEvent(Events::OnBattleRankUpdate, [this] { OnBattleChestCountUpdate(0); }); // a new day may have begun
}

void BattleGetChestPanel::OnPanelOpen()
{
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
    m_TxtAdReward->Set("x{0}", Define::BATTLE_CHEST_SUPPLY_COUNT);
    m_TxtGemReward->Set("x{0}", Define::BATTLE_CHEST_SUPPLY_COUNT);
    m_TxtGemCost->Set("(gem) x {0}", Define::BATTLE_CHEST_SUPPLY_GEM_COST);
    OnBattleChestCountUpdate(0);
}

void BattleGetChestPanel::OnBattleChestCountUpdate(int won)
{
    const int left = BattleInfoMgr::data().chestData.chestSupplyLeft;
    m_TxtAdLeft->SetText(TDLanguageTable::GetFormat("Battle_left", left));
    TintPriceButton(m_BtnAdGet, left > 0, "ad");
    TintPriceButton(m_BtnGemGet, PackMgr::S().canPay(Define::BATTLE_CHEST_SUPPLY_GEM_COST, ItemTypeEnum::Gem), "pay");
    if (won > 0)
        BattleRewardItem::ShowGains(position(), 0, won);
}

void BattleGetChestPanel::OnClickAdGet()
{
    if (!KorvinBattleMgr::S().WatchAdForChests())
        FloatMessage::S().ShowMsg(TDLanguageTable::Get("Battle_noads"));
}

void BattleGetChestPanel::OnClickGemGet()
{
    if (!KorvinBattleMgr::S().BuyChests())
        FloatMessage::S().ShowMsg(TDLanguageTable::Get("Battle_nogems"));
}
} // namespace game
