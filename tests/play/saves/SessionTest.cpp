#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "tests/TestWorld.h"

using engine::Clock, engine::LogKind, engine::Settings, engine::WriteLog;

TEST(SessionTest, SecondSessionContinuesLaterWithSameSaves)
{
    TestWorld::Play([] {
        EXPECT_FALSE(Settings::Has("visits"));
        Settings::Set("visits", 1);
        TestWorld::Run(60);
        EXPECT_EQ(Clock::now().text(), "06/01/2026 09:01:00");
    });
    TestWorld::Play(
        [] {
            EXPECT_EQ(Settings::Int("visits"), 1);
            EXPECT_EQ(Clock::now().text(), "06/01/2026 11:01:00");
            EXPECT_TRUE(TestWorld::RunUntil([] { return Clock::frame() == 10; }, 1));
            EXPECT_FALSE(TestWorld::RunUntil([] { return false; }, 1));
        },
        2 * 3600);
}

TEST(SessionTest, UnexpectedLogEntriesFailTheTest)
{
    TestWorld::Play([] {
        TestWorld::Expect("no more planks");
        WriteLog(LogKind::Warning, "there are no more planks");
    });
    EXPECT_NONFATAL_FAILURE(TestWorld::Play([] { WriteLog(LogKind::Error, "the mill burns"); }), "the session failed");
    EXPECT_NONFATAL_FAILURE(TestWorld::Play([] { TestWorld::Expect("rain"); }), "the session failed");
    EXPECT_NONFATAL_FAILURE(TestWorld::Play([] { std::abort(); }), "crashed");
}
