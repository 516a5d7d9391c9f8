#include "tools/lint/Clips.h"

#include <algorithm>
#include <span>

#include "engine/animation/ClipPlayer.h"
#include "framework/core/Log.h"
#include "game/production/MachineDef.h"

using namespace game;
using engine::Asset, engine::Clip, engine::ClipPlayer, engine::SceneObject;

namespace {
// An animated object and the template that contains it.
struct Mover {
    std::string_view path;
    const SceneObject& node;
    const ClipPlayer& player;

    void CheckEndless(std::string_view name) const
    {
        const Asset<Clip> clip = player.Load(name);
        if (!clip)
            ReportError(name, "is missing");
        else if (!clip->loops)
            ReportError(name, "must be a loop");
    }

    void CheckEvents(std::span<const CarryStep> steps) const
    {
        Asset<Clip> clip;
        std::string_view name;
        for (const CarryStep& step : steps)
            if (step.act == Act::Clip) {
                name = step.node;
                clip = player.Load(name);
                if (!clip)
                    ReportError(name, "is missing");
            } else if (clip && step.event >= int(clip->eventTimes.size())) {
                return ReportError(name, engine::Format("has no event {0}, which a step waits for", step.event));
            }
    }
private:
    void ReportError(std::string_view clip, std::string_view what) const
    {
        Log::e("{0}, {1}: the clip \"{2}\" {3}. Loops and events are defined in models/clips.json", path, node.name(),
               player.fullName(clip), what);
    }
};

bool isOn(const SceneObject& node, const MachineDef& machine)
{
    return std::ranges::any_of(node.components(),
                               [&machine](const auto& component) { return component->type().name == machine.name; });
}
} // namespace

void CheckClips(std::string_view path, const SceneObject& node)
{
    constexpr std::string_view ENDLESS = "Run"; // the name of all endless clips
    if (const engine::Ref<ClipPlayer> player = node.Find<ClipPlayer>()) {
        const Mover mover{path, node, *player};
        if (player->firstClip() == ENDLESS)
            mover.CheckEndless(ENDLESS);
        for (const MachineDef& machine : MachineDef::All())
            if (isOn(node, machine)) {
                if (!machine.wheels.empty())
                    mover.CheckEndless(machine.wheels);
                mover.CheckEvents(machine.steps);
                mover.CheckEvents(machine.alternateSteps);
            }
    }
    for (int i = 0; i < node.childCount(); ++i)
        CheckClips(path, node.child(i));
}
