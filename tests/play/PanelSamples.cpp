#include "tests/play/PanelSamples.h"

#include <algorithm>

#include <gtest/gtest.h>

#include "game/hometown/HometownMgr.h"
#include "game/ids/Ids.h"
#include "game/ids/UIID.h"
#include "game/ids/panels/Duel.h"
#include "game/ids/panels/Gifts.h"
#include "game/ids/panels/Goals.h"
#include "game/ids/panels/Guide.h"
#include "game/ids/panels/Hometown.h"
#include "game/ids/panels/Menu.h"
#include "game/ids/panels/Shop.h"
#include "game/ids/panels/Upgrades.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "services/ads/SDKUI.h"
#include "tests/play/Island.h"

namespace game {
static constexpr BuildingId BEAM_MILL{1021}, PLANK_MILL{1041}, SHEET_WORKS{2021};

template <class... V, class... A>
static PanelSample Sample(const char* name, const Panel<V...>& panel, const A&... values)
{
    return {name, panel, panel.With(values...)};
}

static Asset<engine::Sprite> Picture(std::string_view name) { return engine::Assets::Load<engine::Sprite>(name); }

// Panels that aren't opened over the island.
static constexpr UIID WITHOUT_SAMPLE[] = {
    UIID::LogoPanel,          UIID::CrossPanel,      UIID::LoadingPanel,      // transitions
    UIID::GamingPanel,        UIID::HometownPanel,   UIID::BattleGamingPanel, // main screens
    UIID::WorldNormalUIPanel, UIID::WorldTopUIPanel,                          // signs in the world
    UIID::GuideJoystickPanel, UIID::GuideHumanPanel, UIID::CircleMaskPanel,   // only in lessons
};

static void ExpectAllPanels(const std::vector<PanelSample>& samples)
{
    for (int id = 0; id < int(UIID::Count); ++id) {
        const Key panel{UIID(id)};
        const bool hasClass = engine::Classes<Component>::Find(panel.text());
        EXPECT_TRUE(!hasClass || std::ranges::count(WITHOUT_SAMPLE, UIID(id)) > 0 ||
                    std::ranges::count(samples, panel, &PanelSample::panel) > 0)
            << panel.text() << " is missing from AllPanelSamples() and WITHOUT_SAMPLE";
    }
}

void BuildAdvancedIsland()
{
    for (const BuildingId building : {BuildingId::LOG_STORE, BuildingId::PEELING_MILL, BEAM_MILL,
                                      BuildingId::ROCK_STORE, BuildingId::BLOCK_WORKS, SHEET_WORKS, PLANK_MILL})
        ASSERT_TRUE(Unlock(building)) << int(building);
    TestWorld::Run(20); // camera tours
    for (const BuildingId building : {BuildingId::LOG_STORE, BuildingId::PEELING_MILL, BuildingId::BLOCK_WORKS})
        WorldInfoMgr::data().employeeData.AddMgrTickets(building, building == BuildingId::LOG_STORE ? 5 : 1);
    Give(2560, ItemTypeEnum::Coin);
    Give(340, ItemTypeEnum::Gem);
    BattleInfoMgr::data().equipmentData.foundEquipment = {
        .partId = 1, .lvl = 3, .qualityLvl = 2, .str = 9, .sta = 30, .dex = 4};
    TestWorld::Run(1);
}

std::vector<PanelSample> AllPanelSamples()
{
    const Ref<ManagerInfoRecorder> manager = *WorldInfoMgr::data().employeeData.GetMgrData(BuildingId::LOG_STORE);
    const Ref<HometownBuildingInfoRecorder> house = HometownMgr::data().buildData.GetData(1);
    const ManagerDraw draw{{{BuildingId::LOG_STORE, 2}}, {}, 300, {Picture("Icon_Box"), Picture("Icon_Gem")}};
    const std::vector<PanelSample> samples{
        Sample("settings", Panels::SettingPanel),
        Sample("shop-exchange", Panels::ShopPanel),
        Sample("shop-store", Panels::ShopPanel, ShopTab::Purchase),
        Sample("shop-vip", Panels::ShopPanel, ShopTab::Vip),
        Sample("noads", Panels::NoAdsPanel),
        Sample("signin", Panels::SignPanel),
        Sample("tasks", Panels::TaskPanel),
        Sample("taskreward", Panels::TaskRewardPanel, 101),
        Sample("managers", Panels::MgrListPanel),
        Sample("manager", Panels::MgrManagePanel, manager),
        Sample("stats", Panels::StatsPanel),
        Sample("maps", Panels::MapLevelPanel),
        Sample("next-map", Panels::MapLevelConfirmPanel),
        Sample("skills-marks", Panels::HomeUpgradePanel),
        Sample("upgrade-crew", Panels::UpgradePanel, std::vector{UpgradeId(1002), UpgradeId(10013)},
               BuildingId::PEELING_MILL),
        Sample("upgrade-nobody", Panels::UpgradePanel, std::vector{UpgradeId(10211), UpgradeId(10213)}, BEAM_MILL),
        Sample("hire", Panels::HireEmpPanel, HireEmpOpenSource::UnlockFactoryEmp, 10211),
        Sample("bonus", Panels::BonusPanel),
        Sample("bonus-guide", Panels::BonusGuidePanel),
        Sample("quicken", Panels::QuickenPanel),
        Sample("bigmoney", Panels::BigMoneyPanel),
        Sample("offline", Panels::OfflinePanel, 120),
        Sample("levelup", Panels::LevelUpPanel),
        Sample("postcard", Panels::PostcardPanel),
        Sample("bag-small", Panels::PromotionBagSmallPanel),
        Sample("bag-big", Panels::PromotionBagBigPanel),
        Sample("club", Panels::PromotionVipPanel),
        Sample("rate", Panels::RatePanel, "test"),
        Sample("missions", Panels::GuideMissionPanel),
        Sample("unlock", Panels::UnLockProcessPanel, BEAM_MILL),
        Sample("reward", Panels::ShopRewardPanel, std::vector(7, Gain{Picture("Icon_Gem"), "1,200"})),
        Sample("new-managers", Panels::ShopMgrRewardPanel, draw),
        Sample("house", Panels::HometownUpgradePanel, house, true),
        Sample("rank", Panels::BattleRankPanel),
        Sample("prizes", Panels::BattleRankRewardPanel, RankSpan::Day),
        Sample("prizes-week", Panels::BattleRankRewardPanel, RankSpan::Week),
        Sample("prize", Panels::BattleRankGetRewardPanel, 1),
        Sample("chest-more", Panels::BattleGetChestPanel),
        Sample("chest-up", Panels::BattleChestUpPanel),
        Sample("find", Panels::BattleEquipChangePanel),
        Sample("duel-hub", Panels::BattleInventoryPanel),
        Sample("duel-start", Panels::BattleStartPanel, 1),
        Sample("duel-won", Panels::BattleSettlePanel, true, 1, 0.4f),
        Sample("duel-lost", Panels::BattleSettlePanel, false, 1, 0.0f),
        Sample("talk", Panels::GuideTalkPanel, "Guide_hello", 2, 0, 0.0f),
        Sample("word", Panels::GuideWordPanel, "Guide_hire"),
        Sample("advert", Panels::AdCardPanel, 5.0f, game::Run<bool>()),
        Sample("letter", Panels::LetterPanel),
        Sample("privacy", Panels::ReadingPanel, "Setting_privacy", "Privacy_text"),
        Sample("terms", Panels::ReadingPanel, "Setting_terms", "Terms_text"),
    };
    ExpectAllPanels(samples);
    return samples;
}
} // namespace game
