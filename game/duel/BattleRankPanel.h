#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "framework/ui/ListView.h"
#include "game/duel/BattleRanks.h"

namespace game {
// One line of the leaderboard.
class BattleRankItem : public Component {
    COMPONENT(BattleRankItem, Component, m_ImgRow, m_ImgRank, m_TxtRank, m_TxtName, m_TxtLvl, m_TxtBattleLvl)
public:
    void SetUserInfo(int rank, const BattleRankInfoPack& entry); // rank 0: behind all others
    void SetColor(std::string_view name) { m_ImgRow->SetColor(engine::ColorNamed(name)); }
private:
    Ref<engine::Image> m_ImgRow, m_ImgRank;
    Ref<engine::Text> m_TxtRank, m_TxtName, m_TxtLvl, m_TxtBattleLvl;
};

bool ShowMedal(const Ref<engine::Image>& picture, int rank); // a medal for the first three; false for all others

// The leaderboard, with the player's own line below it, and the prizes of the day and of the week: to view or, once a
// new day or week has begun, to claim.
class BattleRankPanel : public DialogPanel {
    COMPONENT(BattleRankPanel, DialogPanel, m_ListView, m_ItemPlayer, m_BtnListDay, m_BtnListWeek, m_BtnRewardDay,
              m_BtnRewardWeek, m_ImgMore)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
private:
    void ShowRank(Ref<SceneObject> row, int index);
    void ShowButtons();

    Ref<IUListView> m_ListView;
    Ref<engine::Image> m_ImgMore; // shown while the list continues below
    Ref<BattleRankItem> m_ItemPlayer;
    Ref<engine::Button> m_BtnListDay, m_BtnListWeek, m_BtnRewardDay, m_BtnRewardWeek;
    std::vector<BattleRankInfoPack> m_LstRanks;
};
} // namespace game
