#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace engine {
namespace {
using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

class FaultyComponent : public Component {
    COMPONENT(FaultyComponent, Component, helper)
public:
    Maybe<SceneObject> helper;
    std::function<void()> onFrame;
    int frames = 0;

    Routine ThrowLater()
    {
        co_await NextFrame();
        throw std::runtime_error("routine failed");
    }
protected:
    void OnFrame(float) override
    {
        ++frames;
        if (const auto once = std::exchange(onFrame, nullptr))
            once();
    }
};

// Each fault is logged in one line, and everything else keeps running.
class FaultTest : public testing::Test {
protected:
    FaultTest()
    {
        Classes<Component>::Add<FaultyComponent>();
        Clock::Restart(DateTime::Of(2026, 1, 1));
        Frame::SetStepped(true);
        m_listener = AddLogListener(
            [](void* lines, const LogEntry& entry) {
                static_cast<std::vector<std::string>*>(lines)->push_back(entry.text);
            },
            &m_lines);
    }
    ~FaultTest() override
    {
        RemoveLogListener(m_listener);
        Frame::Reset();
    }
    std::vector<std::string> LogOfThreeFrames()
    {
        FaultyComponent& other = SceneObject::Create("other").Add<FaultyComponent>();
        for (int i = 0; i < 3; ++i)
            Frame::Run(Frame::STEPPED);
        EXPECT_EQ(other.frames, 3);
        return std::exchange(m_lines, {});
    }

    std::vector<std::string> m_lines;
    int m_listener;
};
} // namespace

TEST_F(FaultTest, FailingHooksRoutinesAndListenersAreIsolated)
{
    FaultyComponent& faulty = SceneObject::Create("mill").Add<FaultyComponent>();
    faulty.onFrame = [] { throw std::runtime_error("hook failed"); };
    EXPECT_THAT(LogOfThreeFrames(),
                ElementsAre(AllOf(HasSubstr("FaultyComponent.OnFrame"), HasSubstr("mill"), HasSubstr("hook failed"))));

    faulty.ThrowLater();
    EXPECT_THAT(LogOfThreeFrames(), ElementsAre(AllOf(HasSubstr("FaultyComponent"), HasSubstr("routine failed"))));

    int received = 0;
    Signal<> signal;
    signal.Add(Callback<>::Always([] { throw std::runtime_error("listener failed"); }));
    signal.Add(Callback<>::Always([&received] { ++received; }));
    signal();
    EXPECT_EQ(received, 1);
    EXPECT_THAT(LogOfThreeFrames(), ElementsAre(HasSubstr("listener failed")));
}

TEST_F(FaultTest, DestroyedObjectsAreSafeToReference)
{
    FaultyComponent& shortLived = SceneObject::Create("short-lived").Add<FaultyComponent>();
    shortLived.onFrame = [&shortLived] { shortLived.object().Destroy(); };
    FaultyComponent& observer = SceneObject::Create("observer").Add<FaultyComponent>();
    observer.helper = shortLived.object();
    EXPECT_THAT(LogOfThreeFrames(), IsEmpty());
    observer.onFrame = [&observer] { observer.helper->SetName("renamed"); };
    EXPECT_THAT(LogOfThreeFrames(), ElementsAre(HasSubstr("SceneObject is gone")));
}

TEST_F(FaultTest, TemplateErrorsNameTheirCause)
{
    struct Case {
        const char* text;
        std::vector<const char*> reported;
    };
    const Case cases[] = {
        {R"({ "name": "A", "components": [ { "class": "FaultyComponen" } ] })", {"Broken", "\"A\"", "FaultyComponen"}},
        {R"({ "name": "A", "components": [ { "class": "FaultyComponent", "speed": 1 } ] })",
         {"Broken", "\"A\"", "FaultyComponent", "speed"}},
        {R"({ "name": "A", "components": [ { "class": "FaultyComponent", "helper": "Missing" } ] })",
         {"Broken", "\"A\"", "helper", "Missing"}},
        {R"({ "name": "A", "colour": 1 })", {"Broken", "\"A\"", "colour"}},
        {R"({ "name": "A", "children": [ { "template": "yes" } ] })", {"Broken", "\"A\"", "boolean"}},
        {R"({ "name": "A", "children": [ { "name": "B" }, { "name": "B" }, { "name": "B" } ] })",
         {"Broken", "\"A\"", "\"B\""}},
        {R"({ "name": "A", "components": [ { "class": "FaultyComponent", "another": "one" } ] })",
         {"Broken", "\"A\"", "boolean"}},
        {R"({ "name": "A", )", {"Broken"}},
    };
    for (const Case& one : cases) {
        ReadTemplate(one.text, "Broken");
        ASSERT_EQ(m_lines.size(), 1u) << one.text;
        for (const char* part : one.reported)
            EXPECT_THAT(m_lines[0], HasSubstr(part)) << one.text;
        m_lines.clear();
    }
}
} // namespace engine
