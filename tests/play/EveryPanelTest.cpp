#include <gtest/gtest.h>

#include "framework/ui/UIMgr.h"
#include "game/ids/Ids.h"
#include "game/ids/UIID.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "tests/play/Island.h"

using namespace game;

namespace {
struct Sight {
    const char* name; // of its picture
    Key panel;
    Args args = {};
    void (*prepare)() = [] {};
};

constexpr BuildingId BEAM_MILL{1021}, PLANK_MILL{1041}, SHEET_WORKS{2021}, COTTAGE{9001};

// An evening's island: most works stand, some have managers, and there is a purse.
void Build()
{
    for (const BuildingId building : {BuildingId::LOG_STORE, BuildingId::PEELING_MILL, BEAM_MILL,
                                      BuildingId::ROCK_STORE, BuildingId::BLOCK_WORKS, SHEET_WORKS, PLANK_MILL})
        ASSERT_TRUE(Unlock(building)) << int(building);
    TestWorld::Run(20); // camera rides
    for (const BuildingId building : {BuildingId::LOG_STORE, BuildingId::PEELING_MILL, BuildingId::BLOCK_WORKS})
        WorldInfoMgr::data().employeeData.AddMgrTickets(building, building == BuildingId::LOG_STORE ? 5 : 1);
    Give(2560, ItemTypeEnum::Coin);
    Give(340, ItemTypeEnum::Gem);
    TestWorld::Run(1);
}
} // namespace

TEST(EveryPanelTest, OpensWithoutAComplaintAndLeavesAgain)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Build();
        const Sight sights[] = {
            {"settings", UIID::SettingPanel},
            {"shop-exchange", UIID::ShopPanel, {1}},
            {"shop-store", UIID::ShopPanel, {2}},
            {"shop-vip", UIID::ShopPanel, Args{Value(0)}},
            {"noads", UIID::NoAdsPanel},
            {"signin", UIID::SignPanel},
            {"tasks", UIID::TaskPanel, {}, [] { PlayerInfoMgr::data().signData.signed_ = 1; }},
            {"taskreward", UIID::TaskRewardPanel, {101}},
            {"managers", UIID::MgrListPanel},
            {"stats", UIID::StatsPanel},
            {"maps", UIID::MapLevelPanel},
            {"skills-marks", UIID::HomeUpgradePanel},
            {"upgrade-crew", UIID::UpgradePanel, {Value::List({1002, 10013}), BuildingId::PEELING_MILL}},
            {"upgrade-nobody", UIID::UpgradePanel, {Value::List({10211, 10213}), BEAM_MILL}},
            {"hire", UIID::HireEmpPanel, {1, 10211}},
            {"bonus", UIID::BonusPanel},
            {"bonus-guide", UIID::BonusGuidePanel},
            {"quicken", UIID::QuickenPanel},
            {"bigmoney", UIID::BigMoneyPanel},
            {"offline", UIID::OfflinePanel, {120}},
            {"levelup", UIID::LevelUpPanel},
            {"bag-small", UIID::PromotionBagSmallPanel},
            {"bag-big", UIID::PromotionBagBigPanel},
            {"club", UIID::PromotionVipPanel},
            {"rate", EngineUI::RatePanel},
            {"missions", UIID::GuideMissionPanel, {false}},
            {"unlock", UIID::UnLockProcessPanel, {BEAM_MILL}},
            {"reward", UIID::ShopRewardPanel, {"Icon_Gem", 80}},
            {"rank", UIID::BattleRankPanel},
            {"prizes", UIID::BattleRankRewardPanel, {0}},
            {"prize", UIID::BattleRankGetRewardPanel, {1}},
            {"chest-more", UIID::BattleGetChestPanel},
            {"chest-up", UIID::BattleChestUpPanel},
        };
        for (const Sight& sight : sights) {
            sight.prepare();
            UIMgr::S().OpenPanel(sight.panel, sight.args);
            TestWorld::Run(2);
            EXPECT_TRUE(isOpen(sight.panel)) << sight.name;
            TestWorld::Show(sight.name);
            UIMgr::S().ClosePanelAsUIID(sight.panel);
            TestWorld::Run(0.5);
            EXPECT_FALSE(isOpen(sight.panel)) << sight.name;
        }
    });
}
