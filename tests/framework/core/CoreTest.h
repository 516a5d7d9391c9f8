#pragma once
#include <gtest/gtest.h>

#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/core/EventSystem.h"
#include "tests/framework/core/RecordedEvents.h"

namespace game {
inline void Write(std::string line) { s_events.push_back(std::move(line)); }

// An empty world whose clock advances only when the test runs frames.
class CoreTest : public testing::Test {
protected:
    CoreTest()
    {
        RegisterCoreTypes();
        Clock::Restart(DateTime::Of(2026, 1, 1));
        engine::Frame::SetStepped(true);
        EventSystem::ResetInstance();
        TakeEvents();
    }
    ~CoreTest() override { engine::Frame::Reset(); }

    static void RunFrames(int count)
    {
        for (int i = 0; i < count; ++i)
            engine::Frame::Run(engine::Frame::STEPPED);
    }
    static void PassSeconds(double seconds) { RunFrames(int(seconds * 60) + 1); }
};
} // namespace game
