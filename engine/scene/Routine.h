#pragma once
#include <concepts>
#include <coroutine>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Object.h"

namespace engine {
// A member function of an Object with co_await is a routine. Called plainly it runs at once up to its first wait, then in
// the routine pass. It ends with its object, a component's also when the object is deactivated. Arguments come by value.
// Each wait counts from the moment the last one was due, and waits always end.
// With g++ 12, texts, lists and capturing lambdas get a line of their own before the awaited expression.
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
    explicit operator bool() const; // still running?

    bool await_ready() const noexcept { return !*this; } // waits for its end
    void await_suspend(std::coroutine_handle<> routine);
    void await_resume() const noexcept {}
private:
    friend class Routines;
    explicit Routine(Ref<State> state) : m_state(state) {}

    Ref<State> m_state;
};

struct Routine::State : Object {
    // Compilers differ in how *this comes, and g++ 12 finds no constructor with a plain Object&.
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
    double dueScaled = 0, dueReal = 0; // when the last wait was over, and so where the next one counts from
    double until = 0;                  // of a wait for seconds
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
