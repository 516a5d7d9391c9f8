#pragma once
#include <concepts>
#include <coroutine>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Object.h"

namespace engine {
// A member function of an Object that uses co_await is a routine. It runs immediately up to its first wait, and then
// continues in the routine pass. It ends with its object; a component's routines also end when the object is
// deactivated. Arguments are passed by value. Each wait counts from the moment the previous one was due. A wait for 0
// seconds or less lasts until the next frame. With g++ 12, create texts, lists and capturing lambdas in a separate
// statement before the awaited expression.
class Wait {
public:
    enum class Kind : std::uint8_t { Frame, EndOfFrame, Scaled, Real, Until };

    Wait(Kind kind, float seconds = 0) : m_kind(kind), m_seconds(seconds) {}
    explicit Wait(std::function<bool()> isOver) : m_kind(Kind::Until), m_isOver(std::move(isOver)) {}

    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> routine);
    void await_resume() const noexcept {}
private:
    friend class Routines;

    Kind m_kind;
    float m_seconds = 0;
    std::function<bool()> m_isOver;
};

class Routine {
public:
    struct State;
    using promise_type = State;

    Routine() = default;
    void Stop();
    explicit operator bool() const; // whether it is still running

    bool await_ready() const noexcept { return !*this; } // to wait for its end
    void await_suspend(std::coroutine_handle<> routine);
    void await_resume() const noexcept {}
private:
    friend class Routines;
    explicit Routine(Ref<State> state) : m_state(state) {}

    Ref<State> m_state;
};

struct Routine::State : Object {
    // Compilers differ in how they pass *this, and g++ 12 doesn't find a constructor that takes a plain Object&.
    template <class Owner, class... A>
    explicit State(Owner&& itsOwner, const A&...) : owner(static_cast<Object&>(itsOwner))
    {}
    Routine get_return_object();
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept;
    void return_void() {}
    void unhandled_exception();

    Ref<Object> owner;
    Wait wait{Wait::Kind::Frame};
    double dueScaled = 0, dueReal = 0; // when the last wait was due; the next one counts from there
    double until = 0;                  // end of a wait for seconds
    int frame = 0, pass = 0;           // when the wait began
    bool isRunning = true, isStopped = false, isExecuting = true;
};

Wait Seconds(float scaled);
Wait RealSeconds(float unscaled);
Wait NextFrame();
Wait EndOfFrame();
Wait Until(std::function<bool()> isTrue);
void StopRoutines(Object* owner);
} // namespace engine

template <class Owner, class... A> struct std::coroutine_traits<engine::Routine, Owner, A...> {
    static_assert(std::derived_from<std::remove_cvref_t<Owner>, engine::Object>,
                  "a routine is a member function of an Object");
    static_assert((!std::is_reference_v<A> && ...), "a routine takes its arguments by value");
    using promise_type = engine::Routine::State;
};
