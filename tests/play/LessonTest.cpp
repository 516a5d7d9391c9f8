#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/ids/Events.h"
#include "game/ids/UIID.h"
#include "game/records/EmployeeData.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/GuideTables.h"
#include "game/tutorial/GuideMgr.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/SDKEventID.h"
#include "tests/play/Island.h"

using namespace game;

namespace {
constexpr int LESSON = 900;

// A row of the table: what it does, how the player sees that, and what ends it.
struct Row {
    std::string_view trigger, command;
    bool (*isSeen)();
    void (*end)();
};

bool isAway() { return GameCamMgr::S().isCamMoved(); }
bool isLed()
{
    const Ref<SceneObject> arrow = engine::Scene::Find("GuideArrowPrefab1");
    return arrow && arrow->isActiveInScene();
}
void Wait() {}

const Row ROWS[] = {
    {"TopPanelTrigger:ShopPanel", "GuideTalkCommand:Guide_hello,SDKEventID,OnNoAdModeChange,2",
     [] { return isOpen(UIID::GuideTalkPanel); }, [] { Send(Events::OnNoAdModeChange); }},
    {"EmptyTrigger", "ClosePanelCommand:ShopPanel;OpenPanelCommand:SDKUI,LetterPanel",
     [] { return isOpen(SDKUI::LetterPanel) && !isOpen(UIID::ShopPanel); }, &Wait},
    {"EventTrigger:SDKEventID,OnShareImageFinish", "CameraFocusCommand:1001,0,1",
     [] {
         UIMgr::S().ClosePanelAsUIID(SDKUI::LetterPanel);
         Send(Events::OnShareImageFinish);
         return isAway();
     },
     &Wait},
    {"EmptyTrigger", "CameraFocusCommand:101,2,0,OnTaskHandled,7", &isAway,
     [] {
         Send(Events::OnTaskHandled, 6);
         TestWorld::Run(1);
         EXPECT_TRUE(isAway()) << "that was another task";
         Send(Events::OnTaskHandled, 7);
     }},
    {"EmptyTrigger", "CameraCarCommand:4711,0,1", [] { return true; }, &Wait}, // no such place: it goes on
    {"EmptyTrigger", "ManagerFocusCommand:0,1;DelayCommand:1", &isAway, &Wait},
    {"EmptyTrigger", "OreAroundCommand", &isAway, &Wait},
    {"EmptyTrigger", "HouseUnlockCommand", [] { return !isAway(); }, [] { Send(Events::OnProcessUpdate); }},
    {"EmptyTrigger", "FarmGuideCommand:Event,3;DelayCommand:1", &isLed, &Wait},
    {"EmptyTrigger", "FarmGuideCommand:Unlock,4,101", &isLed,
     [] {
         GuideProgress::FinishGuide(2); // which the store waits for
         Unlock(BuildingId::LOG_STORE);
     }},
};

int StepOf(const Row& row) { return LESSON + 1 + int(&row - ROWS); }

void Teach()
{
    const std::string guideNames = "Id\tTrigger\tCommonParam\tJumpTrigger\tRequireGuideId\n";
    TDGuideTable::Reload(guideNames + "int\tstring\tstring\tstring\tint\n" + guideNames +
                         Format("{0}\tEmptyTrigger\t\t\t0\n", LESSON));
    const std::string names = "Id\tGuideID\tRequireStepId\tTrigger\tCommand\tCommonParam\tKeyFrame\n";
    std::string steps = names + "int\tint\tint\tstring\tstring\tstring\tbool\n" + names;
    for (const Row& row : ROWS)
        steps += Format("{0}\t{1}\t{2}\t{3}\t{4}\t\t1\n", StepOf(row), LESSON, &row == ROWS ? 0 : StepOf(row) - 1,
                        row.trigger, row.command);
    TDGuideStepTable::Reload(steps);
}
} // namespace

TEST(LessonTest, ALessonShowsPlacesAndWaitsForGoalsAsItsTableSays)
{
    TestWorld::PlayTutorial([] {
        ASSERT_TRUE(TestWorld::RunUntil([] { return TDGuideStepTable::count() > 0; }, 20));
        Teach();
        ASSERT_TRUE(TestWorld::Enter());
        WorldInfoMgr::data().employeeData.AddMgrTickets(BuildingId::PEELING_MILL, 1);
        UIMgr::S().OpenPanel(UIID::ShopPanel);
        for (const Row& row : ROWS) {
            EXPECT_TRUE(TestWorld::RunUntil(row.isSeen, 5)) << row.command;
            TestWorld::Run(0.1); // a talk listens from the next frame on
            row.end();
            ASSERT_TRUE(TestWorld::RunUntil([&] { return GuideMgr::GetGuideLastStep(LESSON) >= StepOf(row); }, 10))
                << row.command;
        }
        EXPECT_TRUE(GuideMgr::IsGuideFinish(LESSON));
        EXPECT_TRUE(TestWorld::RunUntil([] { return !isAway() && !isLed(); }, 20)) << "the player walks on";
    });
}
