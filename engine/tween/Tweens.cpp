#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/tween/TweenState.h"

namespace engine {
namespace {
using State = Tween::State;
using List = std::vector<std::unique_ptr<State>>; // null for tweens that have been removed

struct RunningTweens {
    List frames, steps;
    bool hasEnded = false;
    std::int64_t scaled = 0, unscaled = 0; // time of the last frame's pass
};

RunningTweens& Running()
{
    static auto& all = *new RunningTweens;
    return all;
}

template <class Visit> void ForEach(Visit&& visit)
{
    for (List* list : {&Running().frames, &Running().steps})
        for (std::size_t i = 0; i < list->size(); ++i)
            if (State* const state = (*list)[i].get(); state && !state->isOver)
                visit(*state);
}

void Finish(State& state)
{
    Tweens::End(state);
    state.CallThen();
}

void Advance(State& state, std::int64_t passed)
{
    if (state.isGone())
        return Tweens::End(state);
    state.moment += passed;
    if (state.Show(state.moment) && !state.isOver)
        Finish(state);
}

// Logs an exception in a tween. Its time continues, so that it still reaches its end.
void LogFailure(State& state)
{
    LogCaught("a tween");
    if (!state.isOver && state.times > 0 && state.moment >= state.end())
        Finish(state);
}

void Sweep(List& list)
{
    std::erase_if(list, [](const std::unique_ptr<State>& state) { return !state || state->isOver; });
}

template <class Passed> void Visit(List& list, Passed&& passed)
{
    const std::size_t count = list.size();
    for (std::size_t i = 0; i < count; ++i) {
        try {
            for (; i < count; ++i)
                if (State* const state = list[i].get(); state && !state->isOver)
                    Advance(*state, passed(*state));
        } catch (...) {
            LogFailure(*list[i]);
        }
    }
    if (std::exchange(Running().hasEnded, false)) {
        Sweep(Running().frames);
        Sweep(Running().steps);
    }
}

void RunSteps(float)
{
    if (!Running().steps.empty())
        Visit(Running().steps, [](const State&) { return Clock::STEP_MICROS; });
}

// Tweens that were created in this frame don't advance yet.
void RunFrame(float)
{
    const std::int64_t scaled = Clock::scaledMicros() - std::exchange(Running().scaled, Clock::scaledMicros());
    const std::int64_t unscaled = Clock::unscaledMicros() - std::exchange(Running().unscaled, Clock::unscaledMicros());
    Visit(Running().frames, [scaled, unscaled, frame = Clock::frame()](const State& state) -> std::int64_t {
        if (state.frame == frame)
            return 0;
        return state.pace == State::Pace::Unscaled ? unscaled : scaled;
    });
}
} // namespace

void StartTween()
{
    Frame::On(Stage::StepTweens, "tweens in steps", RunSteps);
    Frame::On(Stage::Tweens, "tweens", RunFrame);
}

void ClearTweens()
{
    Running() = {};
    Running().scaled = Clock::scaledMicros();
    Running().unscaled = Clock::unscaledMicros();
}

std::int64_t Micros(float seconds) { return std::max<std::int64_t>(0, ToLong(std::round(double(seconds) * 1e6))); }

State& Tweens::Add(const Ref<Object>& target, float seconds, std::unique_ptr<Motion> motion)
{
    State& made = *Running().frames.emplace_back(std::make_unique<State>());
    made.target = target;
    made.hasTarget = bool(target);
    made.length = Micros(seconds);
    made.motion = std::move(motion);
    made.frame = Clock::frame();
    return made;
}

State& Tweens::Add(const Ref<Object>& target, const TweenValue& value, Vec4 to, float seconds,
                   std::unique_ptr<Motion> motion)
{
    State& made = Add(target, seconds, std::move(motion));
    made.value = &value;
    made.parts = value.parts;
    made.to = to;
    return made;
}

std::unique_ptr<State> Tweens::Take(State& tween)
{
    for (List* list : {&Running().frames, &Running().steps}) {
        const auto isIt = [&tween](const std::unique_ptr<State>& own) { return own.get() == &tween; };
        const auto place = std::find_if(list->rbegin(), list->rend(), isIt); // it is usually a recent one
        if (place == list->rend())
            continue;
        Running().hasEnded = true;
        return std::move(*place);
    }
    return nullptr;
}

void Tweens::MoveToSteps(State& tween)
{
    if (std::exchange(tween.pace, State::Pace::Steps) != State::Pace::Steps)
        if (std::unique_ptr<State> taken = Take(tween)) // parts of a sequence follow the sequence instead
            Running().steps.push_back(std::move(taken));
}

void Tweens::End(State& tween)
{
    tween.isOver = Running().hasEnded = true;
    InvalidateRefs(tween);
}

void Tweens::ReplaceEarlier(const State& later)
{
    const State* own = &later;
    while (own->sequence)
        own = own->sequence;
    ForEach([&later, own](State& earlier) {
        if (&earlier == own)
            return;
        earlier.YieldTo(later);
        if (earlier.isReplaced && earlier.times < 0)
            End(earlier); // it would run forever without effect
    });
}

void KillTweens(const Ref<Object>& target)
{
    if (target)
        ForEach([&target](State& state) {
            if (state.target == target)
                Tweens::End(state);
        });
}

template <class End> static void EndOne(const Ref<State>& ref, End end)
{
    State* const state = ref.get();
    if (!state)
        return;
    if (state->times > 0)
        Guard("a tween", [state] { state->Show(state->end()); });
    if (ref)
        end(*state);
}

template <class End> static void JumpToEnd(const Ref<Object>& target, End end)
{
    if (!target)
        return;
    std::vector<Ref<State>> all; // callbacks may start new ones
    ForEach([&](State& state) {
        if (state.target == target)
            all.push_back(state);
    });
    for (const Ref<State>& state : all)
        EndOne(state, end);
}

static void FinishOrEnd(State& state) { state.times > 0 ? Finish(state) : Tweens::End(state); }

void Tween::Finish() { EndOne(m_state, &FinishOrEnd); }
void FinishTweens(const Ref<Object>& target) { JumpToEnd(target, &FinishOrEnd); }

void FinishTweensSilently(const Ref<Object>& target) { JumpToEnd(target, &Tweens::End); }
} // namespace engine
