#include "game/screens/LoadingPanel.h"
#include "game/ids/events/Unheard.h"
#include "game/ids/events/World.h"
#include "game/ids/panels/Loading.h"

#include "game/start/GameUi.h"
#include "tests/framework/ui/PanelTest.h"

namespace game {
TEST_F(PanelTest, TheLoadingPanelLeavesWhenTheSceneStands)
{
    RegisterGameUiTypes();
    if (!UIDataTable::Get(int(Panels::LoadingPanel)))
        UIDataTable::AddPanelData(Panels::LoadingPanel, "Common/LoadingPanel");
    Listen(Events::OnStartLoading, &UIMgr::S(), [] { s_diary.push_back("starts"); });
    Listen(Events::OnEndLoading, &UIMgr::S(), [] { s_diary.push_back("ends"); });
    UIMgr::S().OpenTopPanel(Panels::LoadingPanel);
    RunFrames(60);
    EXPECT_THAT(Diary(), testing::ElementsAre("starts"));
    ASSERT_TRUE(Find(Panels::LoadingPanel));
    Send(Events::OnSceneLoaded);
    RunFrames(60);
    EXPECT_FALSE(Find(Panels::LoadingPanel));
    EXPECT_THAT(Diary(), testing::ElementsAre("ends"));
    EXPECT_THAT(TakeComplaints(), testing::IsEmpty());
}
} // namespace game
