#include "framework/extras/ui/ProfilerDebugger.h"

#include <set>

#include "engine/scene/Profile.h"
#include "engine/ui/Text.h"
#include "framework/core/Log.h"
#include "framework/core/ShowFps.h"
#include "framework/extras/ui/CaptureHelper.h"

namespace game {
using engine::Profile;

void ProfilerDebugger::OnEnable()
{
    if (!Profile::isOn())
        Profile::Begin();
    LogRecordableItems();
}

Routine ProfilerDebugger::LogRecordableItems()
{
    co_await engine::NextFrame();
    co_await engine::EndOfFrame(); // by now, every part of a frame has run
    std::string names;
    for (const auto& [name, milliseconds] : Profile::Costs())
        names += name + "\n";
    Log::i(names);
}

// Costs of components are named "Class.Hook".
static std::string_view GroupOf(std::string_view name)
{
    static const std::set<std::string_view> PHYSICS{"bodies", "trigger notices", "body poses", "path agents"},
        RENDERING{"drawing",       "flat things",         "moving shadows",
                  "still shadows", "a place for shadows", "waiting for the graphics card",
                  "particles"};
    return PHYSICS.contains(name)        ? "Physics"
           : RENDERING.contains(name)    ? "Rendering"
           : name.find('.') != name.npos ? "Script"
                                         : "";
}

void ProfilerDebugger::OnFrame(float)
{
    const Ref<engine::Text> text = object().Find<engine::Text>();
    if (!text)
        return;
    std::map<std::string_view, double> groups;
    for (const auto& [name, milliseconds] : Profile::Costs())
        groups[GroupOf(name)] += milliseconds;
    text->Set("Frame Time: {0:F1} ms\n{1}\nRendering Time: {2:F1} ms\nPhysics Time: {3:F1} ms\nScript Time: {4:F1} ms",
              1000.0 / std::max(1, ShowFps::S().fps()), MemoryMgr::S().Figures(), groups["Rendering"],
              groups["Physics"], groups["Script"]);
}
} // namespace game
