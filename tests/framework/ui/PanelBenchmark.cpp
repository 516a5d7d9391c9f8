#include <chrono>
#include <filesystem>

#include <benchmark/benchmark.h>

#include "engine/assets/Pack.h"
#include "engine/base/Clock.h"
#include "engine/platform/Files.h"
#include "engine/platform/Window.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Ui.h"
#include "framework/core/Core.h"
#include "framework/ui/FrameworkUi.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
namespace {
constexpr Panel<> SHOP{{1}};

class HundredNodes : public AbstractPanel {
    COMPONENT(HundredNodes, AbstractPanel)
};

// Writes a panel with rows like those of the game's lists, and returns its folder.
std::string WritePanel()
{
    std::string rows;
    for (int i = 0; i < 12; ++i)
        rows += (i > 0 ? "," : "") +
                engine::Format(R"({{ "name": "row{0}", "use": "ui/Row", "at": [0, {1}] }})", i, i * 90 - 500);
    const std::string folder = std::filesystem::temp_directory_path() / "tidewood-benchmark";
    engine::Files::Write(
        folder + "/ui/HundredNodes.json",
        R"({ "name": "HundredNodes", "stretch": true, "canvas": 0, "components": [ { "class": "HundredNodes" } ],
                         "children": [ )" +
            rows + " ] }");
    return folder;
}

// Measures from the request until the panel receives its arguments, which happens when the panels are next sorted.
void Open(benchmark::State& state, int cacheCount)
{
    engine::Clock::Restart(engine::DateTime::Of(2026, 1, 1));
    engine::Frame::SetStepped(true);
    const std::string folder = WritePanel();
    engine::Pack::Mount("content");
    engine::Pack::Mount(folder);
    engine::Window::SetSize(720, 1280);
    engine::StartUi();
    RegisterCoreTypes();
    RegisterFrameworkUiTypes();
    engine::Classes<Component>::Add<HundredNodes>();
    if (!UIDataTable::Get(int(SHOP)))
        UIDataTable::AddPanelData(SHOP, "HundredNodes");
    UIDataTable::Get(int(SHOP))->cacheCount = cacheCount;
    UIMgr& panels = UIMgr::S();
    for ([[maybe_unused]] const auto& turn : state) {
        const auto before = std::chrono::steady_clock::now();
        panels.OpenPanel(SHOP);
        engine::Frame::Run(engine::Frame::STEPPED);
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - before).count());
        state.counters["nodes"] = double(panels.FindPanel(SHOP)->object().FindAllBelow<engine::RectTransform>().size());
        panels.ClosePanelAsUIID(SHOP);
        engine::Frame::Run(engine::Frame::STEPPED);
    }
    engine::Scene::Clear();
    engine::Frame::Reset();
    engine::Pack::Clear();
    std::filesystem::remove_all(folder);
}

void OpenCachedPanel(benchmark::State& state) { Open(state, 1); }
void OpenFreshPanel(benchmark::State& state) { Open(state, 0); }

BENCHMARK(OpenCachedPanel)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenFreshPanel)->UseManualTime()->Unit(benchmark::kMicrosecond);
} // namespace
} // namespace game
