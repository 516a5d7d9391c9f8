#include <filesystem>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "framework/core/AppConfig.h"
#include "framework/core/BinaryHeap.h"
#include "framework/core/ConfigFile.h"
#include "framework/core/CustomExtensions.h"
#include "framework/core/DateFormatHelper.h"
#include "framework/core/DebugLogger.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/core/RandomHelper.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
using testing::ElementsAre, testing::IsEmpty;

TEST(Helper, ParsesTableValuesWithoutFailing)
{
    EXPECT_THAT(Helper::String2ListInt("1|2||x| +7 |1.5|99999999999", '|'), ElementsAre(1, 2, 0, 0, 7, 0, 0));
    EXPECT_THAT(Helper::String2ListInt("", '|'), IsEmpty());
    EXPECT_THAT(Helper::String2IntArray("", '|'), ElementsAre(0));
    EXPECT_THAT(Helper::String2ListFloat("0.25;1,5;(3);abc", ';'), ElementsAre(0.25f, 15, -3, 0));
    EXPECT_EQ(Helper::String2Vector3("1,2"), Vec3(1, 2, 0));
    EXPECT_EQ(Helper::String2Vector3("1,2,3,4"), Vec3(1, 2, 3));
    EXPECT_EQ(Helper::String2Color("255,0,0"), Color(1, 0, 0, 1));
    EXPECT_EQ(Helper::String2ColorHex("ff000000"), Color(1, 0, 0, 0));
    EXPECT_EQ(Helper::String2ColorHex("#ff0000"), Color(1)) << "an invalid colour should become white";
    for (const char* yes : {"1", "2", "TRUE", " true "})
        EXPECT_TRUE(Helper::String2Bool(yes)) << yes;
    for (const char* no : {"0", "-1", "no", ""})
        EXPECT_FALSE(Helper::String2Bool(no)) << no;
    EXPECT_EQ(Helper::GetFuncName("Walk to ( 3, far away ) now"), "Walkto");
    EXPECT_THAT(Helper::GetFuncParams("Walk( 3, far away ) now"), ElementsAre("3", "far away"));
    EXPECT_THAT(Helper::GetUrlParmDict("a=1&b&c=x=y&d="), ElementsAre(testing::Pair("a", "1"), testing::Pair("d", "")));
    EXPECT_EQ(Helper::GetClassName("Panel_#12.json"), "Panel.json");
    EXPECT_EQ(Helper::GetFileNameFromPath("Res\\ui/Main.Panel.json"), "Main.Panel");
    EXPECT_EQ(Helper::BackDir("a/b/c/d", 2), "a/b");
    EXPECT_EQ(Helper::FormatAmount(9999) + Helper::FormatAmount(25500), "999925K");
    EXPECT_EQ(Helper::GetCharacterCount("a\u00e4\u4e2d"), 5) << "wide letters count twice";
}

TEST(Helper, AnglesTakeTheShortestTurn)
{
    for (const auto& [angle, fitted] : {std::pair(180, -180), {-180, -180}, {540, -180}, {-190, 170}, {179, 179}})
        EXPECT_EQ(Helper::AngleFit(float(angle)), float(fitted)) << angle;
    EXPECT_EQ(Helper::AngleFit2(-30), 330);
    EXPECT_EQ(Helper::GetSmoothEulerDest({0, 350, 10}, {0, 10, 350}), Vec3(0, 370, -10));
}

TEST(BinaryHeap, StaysSortedAfterRemovalsAndChanges)
{
    struct Task {
        float score = 0;
        int slot = 0;
        float sortScore() const { return score; }
        void SetHeapIndex(int index) { slot = index; }
    };
    std::vector<Task> tasks(60);
    BinaryHeap<Task> heap;
    std::vector<Task*> rest;
    for (Task& task : tasks) {
        task.score = float(RandomHelper::Range(0, 40));
        rest.size() < 20 ? rest.push_back(&task) : heap.Insert(&task);
    }
    heap.Insert(rest, eBinaryHeapBuildMode::kN);
    for (Task& task : tasks) {
        ASSERT_EQ(heap.GetElement(task.slot), &task);
        if (RandomHelper::Range(0, 3) == 0) {
            heap.RemoveAt(task.slot);
            task.slot = 0;
        } else {
            task.score = float(RandomHelper::Range(0, 40));
            heap.RebuildAtIndex(task.slot);
        }
    }
    heap.Sort(eBinaryHeapSortMode::kMax);
    std::vector<float> expected, popped;
    for (const Task& task : tasks)
        if (task.slot)
            expected.push_back(task.score);
    while (heap.HasValue())
        popped.push_back(heap.Pop()->score);
    std::ranges::sort(expected, std::greater());
    EXPECT_EQ(popped, expected);
    EXPECT_EQ(heap.Pop(), nullptr);
}

TEST(RandomHelper, IsReproducibleForASeed)
{
    RandomHelper::seed = 0;
    EXPECT_EQ(RandomHelper::Range(0, 100), 58);
    EXPECT_EQ(RandomHelper::Range(0, 100, 0), 58) << "a number with a seed of its own must not advance the sequence";
    EXPECT_EQ(RandomHelper::Range(0, 100), 5);
    for (int i = 0; i < 1000; ++i) {
        const int whole = RandomHelper::Range(-3, 4);
        const float broken = RandomHelper::Range(-3.0f, 4.0f);
        ASSERT_TRUE(whole >= -3 && whole < 4 && broken >= -3 && broken <= 4);
    }
    EXPECT_EQ(RandomHelper::Range(5, 5), 5);
}

TEST(DateFormatHelper, FormatsDurations)
{
    const struct {
        int seconds;
        const char *time, *shortTime;
    } cases[] = {
        {59, "00:59", "00:59"}, {3599, "59:59", "59:59"}, {3600, "01:00:00", "01:00"}, {90000, "25:00:00", "1:01"}};
    for (const auto& [seconds, time, shortTime] : cases) {
        EXPECT_EQ(DateFormatHelper::FormatTime(seconds), time);
        EXPECT_EQ(DateFormatHelper::FormatMaxUnitTimeOutTwo(seconds), shortTime);
    }
    EXPECT_EQ(DateFormatHelper::FormatTime(65, true), "00:01:05");
}

class ValuesTest : public CoreTest {};

TEST_F(ValuesTest, ReportsDaysSinceLastCheckPerKey)
{
    engine::Settings::Delete("gift");
    const auto DaysAt = [](int month, int day) {
        Clock::Restart(DateTime::Of(2026, month, day, 23, 59));
        return CustomExtensions::CheckIsNewDay("gift");
    };
    EXPECT_EQ(DaysAt(4, 3), 999999);
    EXPECT_EQ(DaysAt(4, 3), 0);
    EXPECT_EQ(DaysAt(4, 6), 3);
    EXPECT_EQ(DaysAt(4, 1), -5) << "the clock was set back";
    EXPECT_EQ(DaysAt(4, 7), 1);
    engine::Settings::Set("gift", "not a date");
    EXPECT_EQ(DaysAt(4, 8), -1);
    EXPECT_EQ(DaysAt(4, 9), 1);
}

TEST_F(ValuesTest, LogConsoleKeepsLastErrorsAndFileKeepsAll)
{
    engine::Files::SetDataFolder(testing::TempDir() + "core-log");
    DebugLogger::S();
    Log::i("{0} stays unformatted {");
    Log::w("{0} and {7}", 1);
    for (int i = 0; i < 25; ++i)
        Log::e("fault {0}", i);
    Log::e("fault {0}", 24);
    Log::SetLevel(LogLevel::Error);
    Log::w("not logged");
    Log::SetLevel(LogLevel::Max);
    RunFrames(1);
    const auto& lines = DebugLogger::S().lines();
    ASSERT_EQ(lines.size(), 21u);
    EXPECT_EQ(lines.front(), "fault 4:");
    const std::string file = engine::Files::Read(engine::Files::dataFolder() + "/outLog.txt").value_or("");
    EXPECT_TRUE(file.starts_with("{0} stays unformatted {\n{0} and {7}\nfault 0\n")) << file;
    EXPECT_THAT(file, testing::Not(testing::HasSubstr("not logged")));
}

TEST_F(ValuesTest, FailedLogWriteIsReportedOnce)
{
    engine::Files::SetDataFolder(testing::TempDir() + "core-full");
    const std::string file = engine::Files::dataFolder() + "/outLog.txt";
    DebugLogger::S();
    std::filesystem::remove(file);
    std::filesystem::create_directory(file); // nothing can be written there
    Log::i("lost");
    RunFrames(1);
    Log::i("lost, too");
    RunFrames(3);
    EXPECT_THAT(DebugLogger::S().lines(), ElementsAre(testing::HasSubstr("can't be written")));
    std::filesystem::remove(file);
}

TEST_F(ValuesTest, ShippedConfigUsesReleaseMode)
{
    ASSERT_TRUE(engine::Pack::Mount("content"));
    const auto config = LoadConfig<AppConfig>("AppConfig");
    EXPECT_EQ(config.m_AppMode, APP_MODE::ReleaseMode);
    EXPECT_EQ(LoadConfig<AppConfig>("NoConfig").m_AppMode, AppConfig().m_AppMode)
        << "a missing file should result in the defaults";
    engine::Pack::Clear();
}

} // namespace game
