#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "framework/core/BezierUtils.h"
#include "framework/core/PositionTrigger.h"
#include "framework/core/RegexHelper.h"
#include "framework/core/TimeDebugger.h"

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
