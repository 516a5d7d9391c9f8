#include "game/duel/BattleRankPanel.h"

#include <algorithm>

#include "framework/ui/UIMgr.h"
#include "game/duel/KorvinBattleMgr.h"
#include "game/ids/Define.h"
#include "game/ids/events/Duel.h"
#include "game/ids/events/Game.h"
#include "game/ids/panels/Duel.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
bool ShowMedal(const Ref<engine::Image>& picture, int rank)
{
    const bool hasMedal = rank >= 1 && rank <= 3;
    picture->object().SetActive(hasMedal);
    if (hasMedal)
        picture->SetSprite(engine::Assets::Load<engine::Sprite>(Format("PHJL_img_00{0}", rank)));
    return hasMedal;
}

void BattleRankItem::SetUserInfo(int rank, const BattleRankInfoPack& entry)
{
    m_TxtRank->object().SetActive(!ShowMedal(m_ImgRank, rank));
    m_TxtRank->SetText(rank > 0 && rank <= Define::BATTLE_RANK_MAX_COUNT ? std::to_string(rank) : "-");
    m_TxtName->SetText(entry.usrName);
    m_TxtLvl->Set("Lv.{0}", entry.lvl);
    m_TxtBattleLvl->Set("{0}", entry.battleLvl);
}

void BattleRankPanel::OnUIInit()
{
    m_ListView->SetCellRenderer({this, &BattleRankPanel::ShowRank});
    m_ListView->SetProgressListener({this, [this](float progress) {
                                         constexpr float NEAR_THE_END = 0.98f;
                                         m_ImgMore->object().SetActive(progress < NEAR_THE_END);
                                     }});
    m_BtnListDay->onClick.Add([] { UIMgr::S().OpenPanel(Panels::BattleRankRewardPanel, RankSpan::Day); });
    m_BtnListWeek->onClick.Add([] { UIMgr::S().OpenPanel(Panels::BattleRankRewardPanel, RankSpan::Week); });
    m_BtnRewardDay->onClick.Add([] { KorvinBattleMgr::S().CheckBattleRankReward(RankSpan::Day); });
    m_BtnRewardWeek->onClick.Add([] { KorvinBattleMgr::S().CheckBattleRankReward(RankSpan::Week); });
}

void BattleRankPanel::OnOpen()
{
    RegisterEvent({Events::OnBattleRankUpdate, Events::OnNewDay}, &BattleRankPanel::ShowButtons);
}

void BattleRankPanel::OnPanelOpen()
{
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
    ShowButtons();
    m_LstRanks = KorvinBattleMgr::S().GetBoard();
    m_ItemPlayer->SetUserInfo(KorvinBattleMgr::S().GetPlayerRank(), KorvinBattleMgr::S().GetPlayer());
    m_ListView->SetDataCount(std::min(int(m_LstRanks.size()), Define::BATTLE_RANK_MAX_COUNT));
}

void BattleRankPanel::ShowRank(Ref<SceneObject> row, int index)
{
    const Ref<BattleRankItem> item = row->Find<BattleRankItem>();
    const int rank = index + 1;
    item->SetUserInfo(rank, m_LstRanks[std::size_t(index)]);
    item->SetColor(rank == KorvinBattleMgr::S().GetPlayerRank() ? "gold" : rank % 2 == 0 ? "cloth" : "card");
}

void BattleRankPanel::ShowButtons()
{
    const BattleData& player = BattleInfoMgr::data();
    m_BtnRewardDay->object().SetActive(player.CheckPassDay());
    m_BtnListDay->object().SetActive(!player.CheckPassDay());
    m_BtnRewardWeek->object().SetActive(player.CheckPassWeek());
    m_BtnListWeek->object().SetActive(!player.CheckPassWeek());
}
} // namespace game
