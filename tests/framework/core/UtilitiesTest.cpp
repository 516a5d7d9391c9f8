#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "framework/core/BezierUtils.h"
#include "framework/core/BinaryHeap.h"
#include "framework/core/PositionTrigger.h"
#include "framework/core/RandomHelper.h"
#include "framework/core/RegexHelper.h"
#include "framework/core/TimeDebugger.h"
#include "framework/core/UtilityMgr.h"

namespace game {
TEST(RegexHelper, FillsKnownKeysOnly)
{
    RegexHelper texts;
    texts.RegisterKeyProcess("<name>", [] { return "Ada <day>"; });
    texts.RegisterKeyProcess("<day>", [] { return "Monday"; });
    const std::pair<const char*, const char*> cases[] = {{"Hello <name>, <name>", "Hello Ada <day>, Ada <day>"},
                                                         {"<<day>>", "<Monday>"},
                                                         {"1 > 0 <day", "1 > 0 <day"},
                                                         {"<what> on <day>", "<what> on Monday"},
                                                         {"", ""}};
    for (const auto& [raw, filled] : cases)
        EXPECT_EQ(texts.ProcessString(raw), filled);
}

TEST(PositionTrigger, FiresForEveryMarkThatWasPassed)
{
    float x = 9, step = 5;
    int count = 0;
    PositionTrigger trigger;
    trigger.Init(
        {10, 0, 0}, [&x] { return Vec3(x, 0, 0); }, [&] { return ++count, step; }, PositionTrigger::DirMode::X);
    trigger.Update();
    EXPECT_EQ(count, 0);
    x = 21;
    trigger.Update();
    EXPECT_EQ(count, 3);
    EXPECT_TRUE(trigger.IsPassTrigger({25, 0, 0}) && !trigger.IsPassTrigger({24, 0, 0}));
    x = 30, step = 0; // would never end
    trigger.Update();
    EXPECT_EQ(count, 4);
}

TEST(BezierUtils, BeginsAndEndsAtItsEnds)
{
    const Vec3 a(0), b(0, 4, 0), c(4, 4, 0), d(4, 0, 0);
    EXPECT_EQ(BezierUtils::Calculate2OrderPoint(0.5f, a, b, c), Vec3(1, 3, 0));
    EXPECT_EQ(BezierUtils::Calculate3OrderPoint(0.5f, a, b, c, d), Vec3(2, 3, 0));
    EXPECT_THAT(BezierUtils::Get2OrderPoints(2, a, b, c), testing::ElementsAre(Vec3(1, 3, 0), c));
    EXPECT_NEAR(glm::distance(GetCirlePosByRadius({1, 2, 3}, 90, 2), Vec3(1, 2, 5)), 0, 1e-5f);
}

TEST(BezierUtils, SpreadsPointsOverAWholeBall)
{
    const std::vector<Vec3> points = CalualteSphere(100, 5);
    Vec3 sum(0);
    float nearest = 5;
    for (std::size_t i = 0; i < points.size(); ++i) {
        EXPECT_NEAR(glm::length(points[i]), 5, 1e-4f);
        sum += points[i];
        for (std::size_t j = 0; j < i; ++j)
            nearest = std::min(nearest, glm::distance(points[i], points[j]));
    }
    EXPECT_LT(glm::length(sum / 100.0f), 0.1f) << "no side has more than another";
    EXPECT_GT(nearest, 1) << "each has room of its own";
}

TEST(BinaryHeap, KeepsItsOrderWhateverLeavesOrChanges)
{
    struct Task {
        float score = 0;
        int slot = 0;
        float sortScore() const { return score; }
        void SetHeapIndex(int index) { slot = index; }
    };
    std::vector<Task> tasks(60);
    BinaryHeap<Task> heap;
    for (Task& task : tasks) {
        task.score = float(RandomHelper::Range(0, 40));
        heap.Insert(&task);
    }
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

TEST(UtilityMgr, WeighsAPlayerByTheLanguageOfTheDevice)
{
    using engine::Device, engine::Language;
    const Language own = Device::language();
    const std::pair<Language, float> cases[] = {
        {Language::English, 1}, {Language::Spanish, 0.6f}, {Language::Korean, 0.36f}, {Language::Thai, 0.1f}};
    for (const auto& [language, ratio] : cases) {
        Device::SetLanguage(language);
        EXPECT_EQ(UtilityMgr::getRatio(), ratio);
    }
    Device::SetLanguage(own);
}

TEST(TimeDebugger, TellsClosedSpansTheInnerFirst)
{
    std::string told;
    const int listener = engine::AddLogListener(
        [](void* text, const engine::LogEntry& entry) { *static_cast<std::string*>(text) += entry.text; }, &told);
    TimeDebugger times("Start");
    times.Begin("tables");
    times.Begin("texts");
    times.End();
    times.End();
    times.End(); // one too many
    times.Begin("open");
    times.Dump(-1);
    engine::RemoveLogListener(listener);
    EXPECT_LT(told.find("texts"), told.find("tables"));
    EXPECT_NE(told.find("tables"), told.npos);
    EXPECT_EQ(told.find("open"), told.npos);
}
} // namespace game
