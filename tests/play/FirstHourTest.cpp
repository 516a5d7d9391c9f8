#include <sys/mman.h>

#include <gtest/gtest.h>

#include <map>

#include "engine/render/LineRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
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
    "TaskPanel/m_Bg/m_BtnClose",
    "OfflinePanel/m_Bg/m_BtnCancel",
    "BigMoneyPanel/m_Bg/m_BtnClose",
    "LevelUpPanel/m_Bg/simple/button",
    "HireEmpPanel/m_Bg/m_BtnGet",
    "HireEmpPanel/m_Bg/m_BtnClose",
    "ShopMgrRewardPanel/m_BtnClose",
    "ShopRewardPanel/m_BtnClose",
    "SignPanel/m_Bg/m_BtnClaim",
    "SignPanel/m_Bg/m_BtnClose",
    "UpgradePanel/m_Bg/m_Rows/1/button",
    "UpgradePanel/m_Bg/m_BtnClose",
    "ShopPanel/column/m_ObjRootExchange/content/managers/buttons/m_BtnFree",
    "ShopPanel/column/m_BtnClose",
    // clang-format on
};
// The same over the world, where he has been sent.
constexpr std::string_view SIGNS[] = {
    "WorldNormalUIPanel/m_BubbleEntry",
    "WorldNormalUIPanel/m_RawStoreUpBubble/m_Root/m_BtnUpgrade",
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
        std::optional<Vec3> goal = EndOfWay();
        const bool isFree = GuideProgress::isOpen(Feature::Everything); // from then on he does what he has learnt
        if (isFree)
            goal = NextPlace::Earn()->position();
        if (m_isGreedy || isFree)
            if (const std::optional<Vec3> bargain = Bargain())
                goal = bargain;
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
        if (!Seen(path) || (path == m_last && m_times >= PATIENCE))
            return false;
        m_times = path == std::exchange(m_last, path) ? m_times + 1 : 1;
        TestWorld::Click(path);
        TestWorld::Run(0.6);
        return true;
    }

    static bool isAt(Vec3 place)
    {
        constexpr Vec3 FLAT{1, 0, 1};
        return glm::distance(FarmMgr::S().TrsPlayer()->position() * FLAT, place * FLAT) < 0.5f;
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
    std::string_view m_last; // pressed, so often in a row
    int m_times = 0;
};

double Minutes() { return engine::Clock::unscaled() / 60; }

bool isTaught() { return GuideProgress::isOpen(Feature::Everything); }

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

TEST(FirstHourTest, WhoDoesWhatTheScreenSaysIsTaughtWithinTheHour)
{
    TestWorld::PlayTutorial([] {
        ASSERT_TRUE(TestWorld::Enter());
        Newcomer player;
        std::string hint;
        std::map<std::string, double> when;
        const auto note = [&when](const std::string& what, bool isTrue) {
            if (isTrue && when.emplace(what, Minutes()).second)
                std::printf("%6.2f min  -- %s\n", Minutes(), what.c_str());
        };
        while (Minutes() < 30 && !(isTaught() && isBuilt(BuildingId(1021)))) {
            player.Act();
            ShowHint(hint);
            note("sale", Owned(ItemTypeEnum::Coin) > 0);
            note("helper", std::ranges::any_of(WorldInfoMgr::data().employeeData.lstBuidlingEmp,
                                               [](const BuildingEmpData& crew) { return crew.empCount > 0; }));
            for (const BuildingId building : Buildings({101, 1001, 1021, 201, 2001, 2021}))
                note(std::to_string(int(building)), isBuilt(building));
            for (int lesson = 1; lesson <= 10; ++lesson)
                note("lesson " + std::to_string(lesson), GuideProgress::IsGuideFinish(lesson));
        }
        EXPECT_TRUE(isTaught() && isBuilt(BuildingId(1021)));
        const std::pair<const char*, double> latest[] = {{"sale", 1}, {"1001", 3}, {"helper", 5}};
        for (const auto& [what, minutes] : latest) {
            ASSERT_TRUE(when.contains(what)) << what;
            EXPECT_LT(when[what], minutes) << what;
        }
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
