#include "engine/scene/Routine.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Profile.h"
#include "engine/scene/Routines.h"

namespace engine {
namespace {
using Handle = std::coroutine_handle<Routine::State>;

struct RoutineList {
    std::vector<Routine::State*> running; // null for routines that ended during a pass
    int pass = 0;
    bool isInPass = false;
};

RoutineList& routineList()
{
    static auto& all = *new RoutineList;
    return all;
}
} // namespace

void Wait::await_suspend(std::coroutine_handle<> routine)
{
    Routine::State& state = Handle::from_address(routine.address()).promise();
    state.wait = *this;
    state.isExecuting = false;
    state.frame = Clock::frame();
    state.pass = routineList().pass;
    if (m_kind == Kind::Scaled)
        state.until = state.dueScaled + double(m_seconds);
    else if (m_kind == Kind::Real)
        state.until = state.dueReal + double(m_seconds);
}

Wait Seconds(float scaled) { return scaled > 0 ? Wait(Wait::Kind::Scaled, scaled) : NextFrame(); }
Wait RealSeconds(float unscaled) { return unscaled > 0 ? Wait(Wait::Kind::Real, unscaled) : NextFrame(); }
Wait NextFrame() { return Wait(Wait::Kind::Frame); }
Wait EndOfFrame() { return Wait(Wait::Kind::EndOfFrame); }
Wait Until(std::function<bool()> isTrue) { return Wait(std::move(isTrue)); }

void Routine::await_suspend(std::coroutine_handle<> routine)
{
    Until([awaited = *this] { return !awaited; }).await_suspend(routine);
}

Routine Routine::State::get_return_object()
{
    dueScaled = Clock::scaled();
    dueReal = Clock::unscaled();
    Routines::Add(*this);
    return Routine(*this);
}

std::suspend_always Routine::State::final_suspend() noexcept
{
    isRunning = isExecuting = false;
    return {};
}

void Routine::State::unhandled_exception()
{
    const Object* const object = owner.get();
    LogCaught("routine of " + std::string(object ? ClassName(*object) : "a destroyed object"));
}

Routine::operator bool() const { return m_state && m_state->isRunning && !m_state->isStopped; }

void Routine::Stop()
{
    if (m_state)
        Routines::End(*m_state);
}

void StopRoutines(Object* owner)
{
    const detail::SlotId id = owner ? Ref(*owner).id() : detail::SlotId();
    if (id.slot && detail::slots[id.slot].hasRoutines)
        Routines::EndAll(id);
}

void Routines::Add(Routine::State& state)
{
    detail::endRoutines = &Routines::EndAll;
    detail::slots[state.owner.id().slot].hasRoutines = true;
    routineList().running.push_back(&state);
}

void Routines::End(Routine::State& state)
{
    if (std::exchange(state.isStopped, true) || state.isExecuting)
        return; // a routine that ends itself runs on to its next wait
    auto& running = routineList().running;
    std::ranges::replace(running, &state, nullptr);
    Handle::from_promise(state).destroy();
}

void Routines::EndAll(detail::SlotId owner)
{
    auto& running = routineList().running;
    for (std::size_t i = 0; i < running.size(); ++i) // destroying their locals may end others
        if (running[i] && running[i]->owner.id() == owner)
            End(*running[i]);
}

bool Routines::isOver(Routine::State& state)
{
    switch (state.wait.m_kind) {
    case Wait::Kind::Frame: return Clock::frame() > state.frame;
    case Wait::Kind::EndOfFrame: return false;
    case Wait::Kind::Scaled: return Clock::scaled() >= state.until - 5e-7; // half a microsecond
    case Wait::Kind::Real: return Clock::unscaled() >= state.until - 5e-7;
    case Wait::Kind::Until:
        if (routineList().pass == state.pass)
            return false; // checked once per pass, so that an endless loop can't block the frame
        state.pass = routineList().pass;
        bool isTrue = true;       // an exception in the condition ends the wait
        state.isExecuting = true; // the condition may end this routine
        Guard("a routine's condition", [&] { isTrue = state.wait.m_isOver(); });
        state.isExecuting = false;
        return isTrue && !state.isStopped;
    }
    return true;
}

void Routines::Resume(Routine::State& state)
{
    // Counts the time since this wait was due towards the next one, converted by the time scale.
    const double scale = double(Clock::timeScale());
    double restScaled = 0, restReal = 0;
    if (state.wait.m_kind == Wait::Kind::Scaled) {
        restScaled = std::max(0.0, Clock::scaled() - state.until);
        restReal = scale > 0 ? restScaled / scale : 0;
    } else if (state.wait.m_kind == Wait::Kind::Real) {
        restReal = std::max(0.0, Clock::unscaled() - state.until);
        restScaled = restReal * scale;
    }
    state.dueScaled = Clock::scaled() - restScaled;
    state.dueReal = Clock::unscaled() - restReal;
    state.isExecuting = true;
    const Object* const owner = Profile::isOn() ? state.owner.get() : nullptr;
    const Profile::Scope scope(owner ? ClassName(*owner) : "", "routine");
    Handle::from_promise(state).resume();
}

void Routines::Run()
{
    RoutineList& all = routineList();
    ++all.pass;
    const std::size_t count = all.running.size();
    for (std::size_t i = 0; i < count; ++i)
        while (all.running[i] && all.running[i]->isRunning && !all.running[i]->isStopped && isOver(*all.running[i]))
            Resume(*all.running[i]);
    Sweep();
}

void Routines::RunEndOfFrame()
{
    RoutineList& all = routineList();
    const std::size_t count = all.running.size();
    for (std::size_t i = 0; i < count; ++i)
        if (Routine::State* const state = all.running[i];
            state && state->isRunning && !state->isStopped && state->wait.m_kind == Wait::Kind::EndOfFrame)
            Resume(*state);
    Sweep();
}

// Frees routines that have finished or ended themselves.
void Routines::Sweep()
{
    auto& running = routineList().running;
    for (std::size_t i = 0; i < running.size(); ++i)
        if (Routine::State* const state = running[i];
            state && !state->isExecuting && (!state->isRunning || state->isStopped)) {
            running[i] = nullptr;
            Handle::from_promise(*state).destroy();
        }
    std::erase(running, nullptr);
}

void Routines::Clear()
{
    auto& running = routineList().running;
    for (std::size_t i = 0; i < running.size(); ++i)
        if (Routine::State* const state = std::exchange(running[i], nullptr))
            Handle::from_promise(*state).destroy();
    running.clear();
}
} // namespace engine
