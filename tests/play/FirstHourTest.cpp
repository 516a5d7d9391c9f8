#include <sys/mman.h>

#include <gtest/gtest.h>

#include <map>

#include "engine/render/LineRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "game/aims/GuideMissionMgr.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/ids/EventID.h"
#include "game/ids/Ids.h"
#include "game/ids/UIID.h"
#include "game/records/GuideProgress.h"
#include "game/records/PackMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tutorial/NextPlace.h"
#include "tests/play/Island.h"

using namespace game;

namespace {
// Buttons that a player presses as soon as he sees them: answers, thanks, and what a hand or a lit circle shows.
constexpr std::string_view ANSWERS[] = {
    // clang-format off
    "AdCardPanel/m_Bg/m_BtnDone",
    "GuideTalkPanel/m_TranTalk/m_BtnOK",
    "CircleMaskPanel/m_Ring",
    "BonusGuidePanel/m_Bg/m_BtnClaim",
    "BonusPanel/m_Bg/m_BtnClose",
    "HomeUpgradePanel/m_Bg/m_BtnClose",
    "TaskRewardPanel/m_Bg/m_BtnReward",
    "TaskPanel/m_BtnClose",
    "TaskPanel/column/m_BtnClose",
    "MgrListPanel/m_BtnClose",
    "MgrListPanel/column/m_BtnClose",
    "OfflinePanel/m_Bg/m_BtnCancel",
    "BigMoneyPanel/m_Bg/m_BtnClose",
    "LevelUpPanel/m_Bg/simple/button",
    "HireEmpPanel/m_Bg/m_BtnGet",
    "HireEmpPanel/m_Bg/m_BtnClose",
    "ShopMgrRewardPanel/m_BtnClose",
    "ShopRewardPanel/m_BtnClose",
    "SignPanel/m_Bg/m_BtnClaim",
    "SignPanel/m_Bg/m_BtnClose",
    "PromotionBagSmallPanel/m_Bg/m_BtnClose",
    "PromotionBagBigPanel/m_Bg/m_BtnClose",
    "UnLockProcessPanel/m_Bg/m_BtnConfirm",
    "RatePanel/m_Bg/m_BtnCancel",
    "UpgradePanel/m_Bg/m_Rows/1/button",
    "UpgradePanel/m_Bg/m_Rows/2/button",
    "UpgradePanel/m_Bg/m_Rows/3/button",
    "UpgradePanel/m_Bg/m_BtnClose",
    "ShopPanel/column/m_ObjRootExchange/content/managers/buttons/m_BtnFree",
    "ShopPanel/column/m_BtnClose",
    // clang-format on
};
// The same over the world, where he has been sent.
constexpr std::string_view SIGNS[] = {
    "WorldNormalUIPanel/m_BubbleEntry",
    "WorldNormalUIPanel/m_RawStoreUpBubble/m_Root/m_BtnUpgrade",
    "WorldNormalUIPanel/m_PriceUpBubble/m_Root/m_BtnUpgrade",
    "WorldNormalUIPanel/m_FactoryUpBubble/m_Root/m_BtnUpgrade",
    "WorldNormalUIPanel/m_UpgradeEntry",
};

Ref<SceneObject> Seen(std::string_view path)
{
    const std::size_t slash = path.find('/');
    const Ref<SceneObject> panel = engine::Scene::Find(path.substr(0, slash));
    const Ref<SceneObject> widget = panel ? panel->Child(path.substr(slash + 1)) : nullptr;
    if (!widget || !widget->isActiveInScene() || panel->layerNumber() == LayerDefine::LAYER_HIDE_UI)
        return nullptr;
    for (Ref<SceneObject> part = widget; part.get() != panel.get(); part = part->parent())
        if (part->localScale().x < 0.5f) // it has shrunk to nothing, or is about to
            return nullptr;
    const Ref<engine::Button> button = widget->Find<engine::Button>();
    return !button || button->isInteractable() ? widget : nullptr;
}

// Where the way on the ground ends.
std::optional<Vec3> EndOfWay()
{
    const Ref<SceneObject> way = engine::Scene::Find("GuideWay");
    const Ref<engine::LineRenderer> line = way ? way->Find<engine::LineRenderer>() : nullptr;
    return line && !line->points().empty() ? std::optional(line->points().back()) : std::nullopt;
}

double Minutes() { return engine::Clock::unscaled() / 60; }

int Bought() // levels and buildings
{
    int count = FarmMgr::S().GetActiveBuildingsCount();
    for (const UpgradeItemData& upgrade : WorldInfoMgr::data().upgradeData.lstUpgradeInfo)
        count += upgrade.level;
    return count;
}

// Does what the screen tells him, and nothing else. A greedy one buys whatever he can pay first.
class Newcomer {
public:
    explicit Newcomer(bool isGreedy = false) : m_isGreedy(isGreedy) {}

    void Act() // one deed: an answer, a purchase, or some steps on the way that is shown
    {
        for (const std::string_view answer : ANSWERS)
            if (Press(answer))
                return;
        if (isOpen(UIID::GuideJoystickPanel))
            TestWorld::WalkTo(FarmMgr::S().TrsPlayer()->position() + Vec3(0, 0, 1), 1);
        const std::optional<Vec3> goal = Goal();
        if (GameCamMgr::S().isCamMoved() || (goal && !isAt(*goal) && TestWorld::WalkTo(*goal, 3)))
            return TestWorld::Run(0.3);
        for (const std::string_view sign : SIGNS) // here, or where nothing leads away
            if (Press(sign))
                return;
        TestWorld::Run(0.3);
    }
private:
    bool Press(std::string_view path)
    {
        constexpr int PATIENCE = 3;
        constexpr double SOON = 0.25; // minutes
        if (std::exchange(m_purse, Owned(ItemTypeEnum::Coin)) != Owned(ItemTypeEnum::Coin) ||
            Minutes() > m_since + SOON) {
            m_presses.clear();
            m_since = Minutes();
        }
        const bool isAdvert = TestWorld::Read(path).starts_with("(ad)");
        if (!Seen(path) || isAdvert || m_presses[path] >= PATIENCE)
            return false;
        ++m_presses[path];
        TestWorld::Click(path);
        TestWorld::Run(0.6);
        return true;
    }

    static bool isAt(Vec3 place)
    {
        constexpr Vec3 FLAT{1, 0, 1};
        return glm::distance(FarmMgr::S().TrsPlayer()->position() * FLAT, place * FLAT) < 0.5f;
    }

    std::optional<Vec3> Goal()
    {
        const bool isTaught = GuideProgress::isOpen(Feature::Everything);
        if (m_isGreedy)
            if (const std::optional<Vec3> bargain = Bargain())
                return bargain;
        if (!isTaught)
            return EndOfWay();
        const std::optional<Vec3> aim = Aim();
        return aim ? aim : NextPlace::Earn()->position(); // as he has learnt it
    }

    // A tap on the first goal that he can pay shows the way.
    std::optional<Vec3> Aim()
    {
        for (const Ref<GuideMissionRecord>& mission : GuideMissionMgr::S().CurMissionRecord()) {
            const auto [have, goal] = GuideMissionMgr::ProgressOf(*mission);
            if (have < goal)
                continue;
            if (std::exchange(m_aim, mission->missionId) != mission->missionId || !m_place) {
                GuideMissionMgr::S().LeadTo(*mission);
                TestWorld::Run(0.2);
                m_place = EndOfWay();
            }
            return m_place;
        }
        m_aim = 0;
        return std::nullopt;
    }

    // A pad or an upgrade that he can pay, the lessons' own ones last.
    static std::optional<Vec3> Bargain()
    {
        for (const BuildingId building : Buildings({1021, 2021, 1041, 2001, 201, 1001}))
            if (const auto site = FarmMgr::S().GetBuildingById(building); site->curState() == BuildingStateEnum::Locked)
                if (Owned(ItemTypeEnum::Coin) >=
                    WorldInfoMgr::data().buildingData.GetBuildingLockData(building)->needLefts.front())
                    return PlaceIn(building, "Zone");
        const std::tuple<BuildingId, UpgradeId, const char*> crews[] = {
            {BuildingId::ROCK_STORE, UpgradeId(2011), "TriggerShow"},
            {BuildingId(1021), UpgradeId(10213), "MainTrigger"},
            {BuildingId::PEELING_MILL, UpgradeId(10013), "MainTrigger"}};
        for (const auto& [building, upgrade, zone] : crews)
            if (isBuilt(building) && GuideProgress::isOpen(Feature::FactoryUpgrades) &&
                WorldInfoMgr::data().upgradeData.IsUpgradable(upgrade))
                return PlaceIn(building, zone);
        return std::nullopt;
    }

    bool m_isGreedy;
    std::map<std::string_view, int> m_presses; // since his purse changed
    std::int64_t m_purse = 0;
    double m_since = 0;
    int m_aim = 0;
    std::optional<Vec3> m_place; // where it lies
};

bool isTaught() { return GuideProgress::IsGuideFinish(10); }

// Survives the end of a session.
template <class T> T& Shared()
{
    static T& value = *new (mmap(nullptr, sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) T();
    return value;
}

// What a lesson says at the moment: a hint, or somebody's talk.
std::string Said()
{
    const std::string talk = TestWorld::Read("GuideTalkPanel/m_TranTalk/m_TxtTalk");
    return talk.empty() ? TestWorld::Read("GuideWordPanel") : talk;
}

void ShowHint(std::string& last)
{
    static int count = 0;
    if (Said() == last || Said().empty())
        return;
    last = Said();
    std::printf("%6.2f min  %s\n", Minutes(), last.c_str());
    TestWorld::Run(0.5);
    TestWorld::Show(Format("lesson-{0}", ++count + 10));
}
} // namespace

// The longest time without a purchase, in minutes.
struct Pauses {
    void Note()
    {
        longest = std::max(longest, Minutes() - last);
        if (std::exchange(bought, Bought()) != Bought())
            last = Minutes();
    }
    int bought = 0;
    double last = 0, longest = 0;
};

TEST(FirstHourTest, WhoDoesWhatTheScreenSaysIsTaughtWithinTheHour)
{
    TestWorld::PlayTutorial([] {
        ASSERT_TRUE(TestWorld::Enter());
        Newcomer player;
        Pauses pauses;
        std::string hint;
        std::map<std::string, double> when;
        const auto note = [&when](const std::string& what, bool isTrue) {
            if (isTrue && when.emplace(what, Minutes()).second)
                std::printf("%6.2f min  -- %s\n", Minutes(), what.c_str());
        };
        while (Minutes() < 60 && !(isTaught() && Minutes() > 30)) {
            player.Act();
            ShowHint(hint);
            if (Minutes() < 30)
                pauses.Note();
            note("sale", Owned(ItemTypeEnum::Coin) > 0);
            note("helper", std::ranges::any_of(WorldInfoMgr::data().employeeData.lstBuidlingEmp,
                                               [](const BuildingEmpData& crew) { return crew.empCount > 0; }));
            for (const BuildingId building : Buildings({101, 1001, 1021, 201, 2001, 2021, 1041, 2041}))
                note(std::to_string(int(building)), isBuilt(building));
            for (int lesson = 1; lesson <= 10; ++lesson)
                note("lesson " + std::to_string(lesson), GuideProgress::IsGuideFinish(lesson));
        }
        const std::pair<const char*, double> latest[] = {
            {"sale", 1}, {"1001", 3}, {"helper", 5}, {"1021", 15}, {"lesson 10", 60}};
        for (const auto& [what, minutes] : latest) {
            ASSERT_TRUE(when.contains(what)) << what;
            EXPECT_LT(when[what], minutes) << what;
        }
        std::printf("%6.2f min without anything new at most\n", pauses.longest);
        EXPECT_LT(pauses.longest, 2) << "minutes without anything new";
    });
}

// Leaves as soon as the screen says something that it has never said before.
TEST(FirstHourTest, LessonsGoOnAfterARestartAtAnyMoment)
{
    struct Known {
        std::size_t hints[100] = {}; // hashes of their texts
        int count = 0;
        bool isDone = false;

        bool Learn(const std::string& hint) // true for a new one
        {
            const std::size_t hash = std::hash<std::string>()(hint);
            if (hint.empty() || std::find(hints, hints + count, hash) != hints + count)
                return false;
            hints[count++ % std::size(hints)] = hash;
            return true;
        }
    };
    Known& known = Shared<Known>();
    for (int session = 0; session < 60 && !known.isDone; ++session)
        TestWorld::PlayTutorial([&known] {
            ASSERT_TRUE(TestWorld::Enter());
            Newcomer player;
            for (const double end = Minutes() + 5; !isTaught() && Minutes() < end;) {
                player.Act();
                if (known.Learn(TestWorld::Read("GuideWordPanel")))
                    break;
            }
            known.isDone = isTaught();
        });
    EXPECT_TRUE(known.isDone);
    EXPECT_GT(known.count, 10) << "restarts on the way";
}

TEST(FirstHourTest, WhoBuysWhateverHeCanPayIsTaughtAllTheSame)
{
    TestWorld::PlayTutorial([] {
        ASSERT_TRUE(TestWorld::Enter());
        Newcomer player(true);
        std::string hint;
        while (Minutes() < 60 && !isTaught()) {
            player.Act();
            ShowHint(hint);
        }
        EXPECT_TRUE(isTaught());
    });
}
