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

class Clumsy : public Component {
    COMPONENT(Clumsy, Component, helper)
public:
    Maybe<SceneObject> helper;
    std::function<void()> onFrame;
    int frames = 0;

    Routine Stumble()
    {
        co_await NextFrame();
        throw std::runtime_error("fell over");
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
        Classes<Component>::Add<Clumsy>();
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
        Clumsy& witness = SceneObject::Create("witness").Add<Clumsy>();
        for (int i = 0; i < 3; ++i)
            Frame::Run(Frame::STEPPED);
        EXPECT_EQ(witness.frames, 3);
        return std::exchange(m_lines, {});
    }

    std::vector<std::string> m_lines;
    int m_listener;
};
} // namespace

TEST_F(FaultTest, FailingHooksRoutinesAndListenersAreIsolated)
{
    Clumsy& clumsy = SceneObject::Create("mill").Add<Clumsy>();
    clumsy.onFrame = [] { throw std::runtime_error("no grain"); };
    EXPECT_THAT(LogOfThreeFrames(),
                ElementsAre(AllOf(HasSubstr("Clumsy.OnFrame"), HasSubstr("mill"), HasSubstr("no grain"))));

    clumsy.Stumble();
    EXPECT_THAT(LogOfThreeFrames(), ElementsAre(AllOf(HasSubstr("Clumsy"), HasSubstr("fell over"))));

    int heard = 0;
    Signal<> signal;
    signal.Add(Callback<>::Always([] { throw std::runtime_error("deaf"); }));
    signal.Add(Callback<>::Always([&heard] { ++heard; }));
    signal();
    EXPECT_EQ(heard, 1);
    EXPECT_THAT(LogOfThreeFrames(), ElementsAre(HasSubstr("deaf")));
}

TEST_F(FaultTest, DestroyedObjectsAreSafeToReference)
{
    Clumsy& brief = SceneObject::Create("brief").Add<Clumsy>();
    brief.onFrame = [&brief] { brief.object().Destroy(); };
    Clumsy& mourner = SceneObject::Create("mourner").Add<Clumsy>();
    mourner.helper = brief.object();
    EXPECT_THAT(LogOfThreeFrames(), IsEmpty());
    mourner.onFrame = [&mourner] { mourner.helper->SetName("ghost"); };
    EXPECT_THAT(LogOfThreeFrames(), ElementsAre(HasSubstr("SceneObject is gone")));
}

TEST_F(FaultTest, TemplateErrorsNameTheirCause)
{
    struct Case {
        const char* text;
        std::vector<const char*> reported;
    };
    const Case cases[] = {
        {R"({ "name": "A", "components": [ { "class": "Clumsi" } ] })", {"Broken", "\"A\"", "Clumsi"}},
        {R"({ "name": "A", "components": [ { "class": "Clumsy", "speed": 1 } ] })",
         {"Broken", "\"A\"", "Clumsy", "speed"}},
        {R"({ "name": "A", "components": [ { "class": "Clumsy", "helper": "Bob" } ] })",
         {"Broken", "\"A\"", "helper", "Bob"}},
        {R"({ "name": "A", "colour": 1 })", {"Broken", "\"A\"", "colour"}},
        {R"({ "name": "A", "children": [ { "template": "yes" } ] })", {"Broken", "\"A\"", "boolean"}},
        {R"({ "name": "A", "children": [ { "name": "B" }, { "name": "B" }, { "name": "B" } ] })",
         {"Broken", "\"A\"", "\"B\""}},
        {R"({ "name": "A", "components": [ { "class": "Clumsy", "another": "one" } ] })",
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
