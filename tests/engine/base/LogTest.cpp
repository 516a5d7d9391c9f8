#include "engine/base/Log.h"

#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace engine {
// Run alone, so that the very first line comes from a thread.
TEST(Log, WhatAThreadSaysWaitsForTheMainThread)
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
} // namespace engine
