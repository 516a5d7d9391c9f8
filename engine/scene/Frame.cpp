#include "engine/scene/Frame.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Keys.h"
#include "engine/platform/Pointer.h"
#include "engine/platform/Web.h"
#include "engine/scene/BackgroundWork.h"
#include "engine/scene/ComponentLifecycle.h"
#include "engine/scene/FrameBudget.h"
#include "engine/scene/Profile.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneLoading.h"

namespace engine {
namespace {
struct Work {
    std::string name;
    void (*call)(float seconds);
};

std::array<std::vector<Work>, std::size_t(Stage::Count)> s_stages;
std::int64_t s_untilStep = 0; // scaled microseconds that no physics step has covered yet
bool s_isStepped = false, s_isQuitRequested = false, s_isQuitting = false;

void Run(Stage stage, float seconds)
{
    for (const Work& work : s_stages[std::size_t(stage)])
        Guard(work.name, [&] {
            const Profile::Scope scope(work.name);
            work.call(seconds);
        });
}
} // namespace

void Frame::On(Stage stage, std::string_view name, void (*work)(float seconds))
{
    auto& list = s_stages[std::size_t(stage)];
    if (std::ranges::find(list, work, &Work::call) == list.end())
        list.push_back({std::string(name), work});
}

void Frame::Run(std::int64_t micros)
{
    FrameBudget::BeginFrame();
    const std::int64_t scaled = Clock::Advance(std::clamp<std::int64_t>(micros, 0, LONGEST));
    const float seconds = float(scaled) / 1e6f;

    BackgroundWork::Collect();
    DeliverLog();
    SceneLoading::AddReadyScenes();
    Web::RunCallbacks();
    engine::Run(Stage::Messages, seconds);
    Pointer::NextFrame();
    Keys::NextFrame();
    engine::Run(Stage::Input, seconds);
    engine::Run(Stage::Paths, seconds);
    ComponentLifecycle::Start();
    for (s_untilStep += scaled; s_untilStep >= Clock::STEP_MICROS; s_untilStep -= Clock::STEP_MICROS) {
        ComponentLifecycle::Step(Clock::STEP);
        engine::Run(Stage::StepTweens, Clock::STEP);
        engine::Run(Stage::Physics, Clock::STEP);
        engine::Run(Stage::TriggerEvents, Clock::STEP);
    }
    ComponentLifecycle::Start();
    ComponentLifecycle::Frame(seconds);
    Routines::Run();
    engine::Run(Stage::Tweens, seconds);
    engine::Run(Stage::Animation, seconds);
    engine::Run(Stage::Poses, seconds);
    engine::Run(Stage::Cameras, seconds);
    ComponentLifecycle::LateFrame(seconds);
    engine::Run(Stage::Layout, seconds);
    engine::Run(Stage::Drawing, seconds);
    engine::Run(Stage::Restore, seconds);
    Routines::RunEndOfFrame();
    {
        const Profile::Scope scope("destruction");
        ComponentLifecycle::DestroyDying();
    }
    Profile::EndFrame();
}

float Frame::stepShare() { return float(s_untilStep) / float(Clock::STEP_MICROS); }
void Frame::SetStepped(bool stepped) { s_isStepped = stepped; }
bool Frame::isStepped() { return s_isStepped; }
void Frame::SendFocus(bool hasFocus) { ComponentLifecycle::Focus(hasFocus); }
void Frame::SendPause(bool isPaused) { ComponentLifecycle::Pause(isPaused); }
void Frame::SendGui() { ComponentLifecycle::Gui(); }
void Frame::RequestQuit() { s_isQuitRequested = true; }
bool Frame::isQuitRequested() { return s_isQuitRequested; }
bool Frame::isQuitting() { return s_isQuitting; }

void Frame::SendQuit()
{
    if (!std::exchange(s_isQuitting, true))
        ComponentLifecycle::Quit();
}

void Frame::Reset()
{
    s_untilStep = 0;
    s_isQuitRequested = s_isQuitting = false;
    SceneLoading::Clear();
    Routines::Clear();
    ComponentLifecycle::Clear();
}
} // namespace engine
