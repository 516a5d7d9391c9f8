#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "framework/ui/ListView.h"
#include "game/duel/BattleRanks.h"
#include "game/duel/BattleRewardItem.h"
#include "game/ids/panels/Duel.h"

namespace game {
// The reward for a place on the leaderboard.
class BattleRankRewardItem : public Component {
    COMPONENT(BattleRankRewardItem, Component, m_ImgRow, m_ImgRank, m_TxtRank, m_RewardGem, m_RewardChest)
public:
    void SetRewardItem(const TDBattleRankRewardConf& reward);
private:
    Ref<engine::Image> m_ImgRow, m_ImgRank;
    Ref<engine::Text> m_TxtRank;
    Ref<BattleRewardItem> m_RewardGem, m_RewardChest;
};

// All prizes of the day or of the week, and the time that is left.
class BattleRankRewardPanel : public PanelOf<Panels::BattleRankRewardPanel, DialogPanel> {
    COMPONENT(BattleRankRewardPanel, DialogPanel, m_TxtSpan, m_TxtTimeLeft, m_ListView)
protected:
    void OnUIInit() override;
    void OnPanelOpen(RankSpan span) override;
private:
    void ShowReward(Ref<SceneObject> row, int index);
    void ShowTime(); // every second

    Ref<engine::Text> m_TxtSpan, m_TxtTimeLeft;
    Ref<IUListView> m_ListView;
    RankSpan m_TimeType{};
};

// The reward for the player's own place. It has already been paid.
class BattleRankGetRewardPanel : public PanelOf<Panels::BattleRankGetRewardPanel, DialogPanel> {
    COMPONENT(BattleRankGetRewardPanel, DialogPanel, m_ItemGem, m_ItemChest)
protected:
    void OnPanelOpen(int reward) override;
    void OnClickClose() override;
private:
    Ref<BattleRewardItem> m_ItemGem, m_ItemChest;
    const TDBattleRankRewardConf* m_RewardConf = nullptr;
};
} // namespace game
