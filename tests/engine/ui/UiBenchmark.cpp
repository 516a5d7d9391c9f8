#include <benchmark/benchmark.h>

#include "engine/assets/Pack.h"
#include "engine/base/Clock.h"
#include "engine/platform/Window.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/ui/Preview.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"

namespace engine {
namespace {
// Measures the engine's own time per frame, without the graphics card.
void Measure(benchmark::State& state, Ref<SceneObject> root, int changing)
{
    const std::vector<Ref<Text>> texts = root->FindAllBelow<Text>();
    Frame::Run(Frame::STEPPED);
    Frame::Run(Frame::STEPPED);
    state.counters["first_ms"] = FlatStatistics::Last().milliseconds; // fills the texture atlases
    int number = 0;
    for ([[maybe_unused]] const auto& frame : state) {
        for (int i = 0; i < changing; ++i)
            texts[std::size_t(i) * texts.size() / std::size_t(changing)]->SetText(std::to_string(++number % 100000));
        Frame::Run(Frame::STEPPED);
        Window::Show();
        state.SetIterationTime(FlatStatistics::Last().milliseconds / 1000);
    }
    state.counters["graphics"] = FlatStatistics::Last().graphics;
    state.counters["calls"] = FlatStatistics::Last().calls;
    Scene::Clear();
}

void OpenScreen()
{
    Clock::Restart(DateTime::Of(2026, 1, 1));
    Frame::SetStepped(true);
    Pack::Mount("content");
    if (!Window::isOpen())
        Window::Open({"benchmark", 720, 1280, false});
    StartUi();
}

void FullHud(benchmark::State& state)
{
    OpenScreen();
    Measure(state, PreviewPanel("GamingPanel"), 5);
}

void FiveHundredWidgets(benchmark::State& state)
{
    OpenScreen();
    const Ref<SceneObject> panel = Instantiate(
        ReadTemplate(R"({ "name": "grid", "stretch": true, "canvas": 0, "grid": [2, 2] })", "grid")->original(),
        Instantiate(Assets::Load<Template>("ui/Screen")).Child("canvas"));
    const Asset<Template> row = Asset<Template>::Own(
        "cell", ReadTemplate(R"({ "name": "cell", "size": [70, 30], "image": "ui_pill", "children": [
        { "name": "label", "stretch": true, "text": "12345", "textSize": 22, "textColor": "white", "textEdge": true } ] })",
                             "cell"));
    for (int i = 0; i < 250; ++i)
        Instantiate(row, panel);
    Measure(state, panel, 50);
}
} // namespace

BENCHMARK(FullHud)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK(FiveHundredWidgets)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(300);
} // namespace engine
