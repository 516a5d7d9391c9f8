#include <gtest/gtest.h>

#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "framework/data/I18Mgr.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/Ids.h"
#include "game/ids/UIID.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "services/ads/SDKUI.h"
#include "tests/play/Island.h"
#include "tests/play/Looks.h"

using namespace game;
using engine::Language;

namespace {
struct Sight {
    const char* name; // of its picture
    Key panel;
    Args args = {};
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

// Pictures are named after the panel, and those of other languages and sizes after these, too.
static void LookAtEach(const std::vector<Sight>& sights)
{
    constexpr std::pair<Language, const char*> LANGUAGES[] = {
        {Language::English, "en"}, {Language::German, "de"}, {Language::Chinese, "zh"}};
    constexpr std::pair<int, int> SIZES[] = {{1280, 800}, {1080, 1920}, {720, 1600}, {720, 1280}};
    for (const auto& [language, code] : LANGUAGES) {
        I18Mgr::S().SwitchLanguage(language);
        TestWorld::Run(0.1);
        const auto touchMenu = [] {
            TestWorld::Click("GamingPanel/m_Menu/m_ControllerButton");
            TestWorld::Run(0.5);
        };
        touchMenu();
        EXPECT_EQ(FaultsOfTexts(*engine::Scene::Find("GamingPanel")), "") << code;
        touchMenu();
        for (const Sight& sight : sights) {
            UIMgr::S().OpenPanel(sight.panel, sight.args);
            TestWorld::Run(2);
            ASSERT_TRUE(isOpen(sight.panel)) << sight.name;
            for (const auto& [width, height] : SIZES) {
                engine::Window::SetSize(width, height);
                TestWorld::Run(0.1);
                const std::string name = Format("{0}-{1}-{2}x{3}", sight.name, code, width, height);
                EXPECT_EQ(FaultsOfTexts(UIMgr::S().FindPanel(sight.panel)->object()), "") << name;
                TestWorld::Show(name);
            }
            UIMgr::S().ClosePanelAsUIID(sight.panel);
            TestWorld::Run(0.5);
            EXPECT_FALSE(isOpen(sight.panel)) << sight.name;
        }
    }
}

TEST(EveryPanelTest, OpensWithoutAComplaintAndIsReadInEveryLanguageAndSize)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Build();
        PlayerInfoMgr::data().signData.signed_ = 1;
        Ref<ManagerInfoRecorder> manager = *WorldInfoMgr::data().employeeData.GetMgrData(BuildingId::LOG_STORE);
        LookAtEach({
            {"settings", UIID::SettingPanel},
            {"shop-exchange", UIID::ShopPanel, {1}},
            {"shop-store", UIID::ShopPanel, {2}},
            {"shop-vip", UIID::ShopPanel, Args{Value(0)}},
            {"noads", UIID::NoAdsPanel},
            {"signin", UIID::SignPanel},
            {"tasks", UIID::TaskPanel},
            {"taskreward", UIID::TaskRewardPanel, {101}},
            {"managers", UIID::MgrListPanel},
            {"manager", UIID::MgrManagePanel, {manager}},
            {"stats", UIID::StatsPanel},
            {"maps", UIID::MapLevelPanel},
            {"next-map", UIID::MapLevelConfirmPanel},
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
            {"new-managers", UIID::ShopMgrRewardPanel, {Value::List({manager}), Value::List({1}), 300, "Icon_Gem"}},
            {"rank", UIID::BattleRankPanel},
            {"prizes", UIID::BattleRankRewardPanel, {0}},
            {"prize", UIID::BattleRankGetRewardPanel, {1}},
            {"chest-more", UIID::BattleGetChestPanel},
            {"chest-up", UIID::BattleChestUpPanel},
            {"duel-hub", UIID::BattleInventoryPanel},
            {"duel-start", UIID::BattleStartPanel, {1}},
            {"duel-won", UIID::BattleSettlePanel, {true, 1}},
            {"duel-lost", UIID::BattleSettlePanel, {false, 1}},
            {"talk", UIID::GuideTalkPanel, {"Guide_hello", 2, 0, 0.0f}},
            {"word", UIID::GuideWordPanel, {"Guide_hire"}},
            {"advert", SDKUI::AdCardPanel, {5, game::Run<const Args&>()}},
            {"letter", SDKUI::LetterPanel},
            {"privacy", SDKUI::ReadingPanel, {"Setting_privacy", "Privacy_text"}},
            {"terms", SDKUI::ReadingPanel, {"Setting_terms", "Terms_text"}},
        });
    });
}
