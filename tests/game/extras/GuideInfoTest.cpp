#include "game/extras/GuideInfo.h"

#include <filesystem>
#include <unistd.h>

#include <gtest/gtest.h>

#include "engine/platform/Files.h"
#include "game/extras/FirstActions.h"

using namespace game;

TEST(GuideInfoTest, ExportReplacesGuideInfosAndKeepsOtherFiles)
{
    const std::string folder = testing::TempDir() + "guide" + std::to_string(getpid()), content = folder + "/content";
    std::filesystem::create_directories(content);
    const GuideInfoHelper helper(content);
    ASSERT_TRUE(helper.SaveGuideInfo("Quay", {"1|2", "3|4"}));
    EXPECT_EQ(helper.GetGuideInfo("Quay").Position2, "3|4");
    EXPECT_EQ(helper.GetGuideInfo("Mill").Position1, "");

    ASSERT_TRUE(engine::Files::Delete(helper.GetEditorSavePath("Quay")));
    ASSERT_TRUE(engine::Files::Write(helper.GetEditorSavePath("Mill"), R"({"Position1": "5|6"})"));
    ASSERT_TRUE(engine::Files::Write(content + "/GuideInfo/letter.txt", "mine"));
    ASSERT_TRUE(helper.ExportAllGuideInfos());
    EXPECT_EQ(helper.GetGuideInfo("Mill").Position1, "5|6");
    EXPECT_EQ(helper.GetGuideInfo("Quay").Position1, "") << "a deleted entry should disappear from the export";
    EXPECT_EQ(engine::Files::Read(content + "/GuideInfo/letter.txt"), "mine");

    EXPECT_THROW(helper.SaveGuideInfo("../Quay", {}), std::invalid_argument);
    std::filesystem::remove_all(folder);
}

TEST(FirstActionsTest, FirstTenOfEachKindAreReported)
{
    GuideData data;
    int picked = 0, stocked = 0;
    for (int i = 0; i < 12; ++i)
        picked += FirstActions::CheckPickCount(data);
    for (int i = 0; i < 3; ++i)
        stocked += FirstActions::CheckStockCount(data);
    EXPECT_EQ(picked, 10);
    EXPECT_EQ(stocked, 3);
    EXPECT_EQ(data.stockInCount, 7);
}
