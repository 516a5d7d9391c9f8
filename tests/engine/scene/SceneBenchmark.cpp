#include <benchmark/benchmark.h>

#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace engine {
namespace {
class Counter : public Component {
    COMPONENT(Counter, Component, other)
public:
    Maybe<Counter> other;
    float sum = 0;
protected:
    void OnFrame(float seconds) override { sum += seconds; }
};

void TenThousandFrameHooks(benchmark::State& state)
{
    Classes<Component>::Add<Counter>();
    for (int i = 0; i < 10'000; ++i)
        SceneObject::Create("counter").Add<Counter>();
    Frame::Run(Frame::STEPPED);
    for (auto round : state)
        Frame::Run(Frame::STEPPED);
    Frame::Reset();
}
BENCHMARK(TenThousandFrameHooks)->Unit(benchmark::kMicrosecond); // target: below 100

// A typical building of the game: 30 nodes, ten of them with a component that references another one.
void AnInstanceOfThirtyNodes(benchmark::State& state)
{
    Classes<Component>::Add<Counter>();
    std::string text =
        R"({ "name": "Mill", "children": [ { "name": "other", "components": [ { "class": "Counter" } ] })";
    for (int i = 0; i < 9; ++i)
        text += R"(, { "name": "part)" + std::to_string(i) +
                R"(", "at": [1, 0, 2], "components": [ { "class": "Counter", "other": "other" } ],
                       "children": [ { "name": "left" }, { "name": "right" } ] })";
    text += R"(, { "name": "door" } ] })";
    const auto mill = Asset<Template>::Own("Mill", ReadTemplate(text, "Mill"));
    if (mill->original().childCount() != 11)
        state.SkipWithError("the template isn't what it should be");
    for (auto round : state) {
        SceneObject& instance = Instantiate(mill);
        state.PauseTiming();
        instance.Destroy();
        Frame::Run(0);
        state.ResumeTiming();
    }
    Frame::Reset();
}
BENCHMARK(AnInstanceOfThirtyNodes)->Unit(benchmark::kMicrosecond); // target: below 50
} // namespace
} // namespace engine
