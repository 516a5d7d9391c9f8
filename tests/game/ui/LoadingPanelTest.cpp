#include "game/screens/LoadingPanel.h"

#include "game/ids/Events.h"
#include "game/ids/UIID.h"
#include "game/start/GameUi.h"
#include "tests/framework/ui/PanelTest.h"

namespace game {
TEST_F(PanelTest, TheLoadingPanelLeavesWhenTheSceneStands)
{
    RegisterGameUiTypes();
    if (!UIDataTable::Get(int(UIID::LoadingPanel)))
        UIDataTable::AddPanelData(UIID::LoadingPanel, "Common/LoadingPanel");
    Listen(Events::OnStartLoading, &UIMgr::S(), [] { s_diary.push_back("starts"); });
    Listen(Events::OnEndLoading, &UIMgr::S(), [] { s_diary.push_back("ends"); });
    UIMgr::S().OpenTopPanel(UIID::LoadingPanel);
    RunFrames(60);
    EXPECT_THAT(Diary(), testing::ElementsAre("starts"));
    ASSERT_TRUE(Find(UIID::LoadingPanel));
    Send(Events::OnSceneLoaded);
    RunFrames(60);
    EXPECT_FALSE(Find(UIID::LoadingPanel));
    EXPECT_THAT(Diary(), testing::ElementsAre("ends"));
    EXPECT_THAT(TakeComplaints(), testing::IsEmpty());
}
} // namespace game
