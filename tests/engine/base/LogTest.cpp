#include "engine/base/Log.h"

#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace engine {
// Runs in a process of its own, so that the very first line comes from a thread.
TEST(Log, ThreadLinesWaitForTheMainThread)
{
    std::thread([] { WriteLog(LogKind::Info, "from afar"); }).join();
    std::vector<std::string> lines;
    const int listener = AddLogListener(
        [](void* to, const LogEntry& entry) { static_cast<std::vector<std::string>*>(to)->push_back(entry.text); },
        &lines);
    WriteLog(LogKind::Info, "from here");
    EXPECT_THAT(lines, testing::ElementsAre("from here"));
    DeliverLog();
    EXPECT_THAT(lines, testing::ElementsAre("from here", "from afar"));
    RemoveLogListener(listener);
}

[[gnu::noinline]] static void BreakThePlank() { throw std::runtime_error("it was thin"); }

TEST(Log, CaughtExceptionLogsWhereItWasThrown)
{
    LogEntry last;
    const int listener =
        AddLogListener([](void* to, const LogEntry& entry) { *static_cast<LogEntry*>(to) = entry; }, &last);
    EXPECT_FALSE(Guard("the mill", [] {
        BreakThePlank();
        std::fputs("never", stderr); // prevents a tail call, which would hide the caller from the stack
    }));
    EXPECT_EQ(last.text, "the mill: it was thin");
    EXPECT_THAT(last.stack, testing::HasSubstr("engine::BreakThePlank()"));
    SetCaughtLogged(false);
    last = {};
    EXPECT_FALSE(Guard("the mill", BreakThePlank));
    EXPECT_EQ(last.text, "");
    SetCaughtLogged(true);
    RemoveLogListener(listener);
}
} // namespace engine
