#pragma once
#include <cstdint>
#include <memory>

#include "engine/tween/Tween.h"

namespace engine {
// Movement that doesn't lead straight from one value to another.
struct Motion {
    virtual ~Motion() = default;
    virtual void Begin(Tween::State&) {}
    virtual void Show(Tween::State& tween, float share) = 0; // share is eased
    virtual void YieldTo(const Tween::State&) {}             // passed on to the parts of a sequence
};

// The state of a tween. Times are whole microseconds, so that many short tweens add up exactly to a long one.
struct Tween::State : Object {
    enum class Pace : std::uint8_t { Scaled, Unscaled, Steps };

    bool isGone() const { return hasTarget && !target; }
    std::int64_t end() const { return delay + length * times; } // only if it isn't endless
    bool Show(std::int64_t at);                                 // time since its creation; true when it has ended
    void Write(const Vec4& now);
    void YieldTo(const State& later); // to a later tween that has begun to change the same value
    void CallThen();

    const TweenValue* value = nullptr;
    Ref<Object> target;
    Vec4 from{0}, to{0};
    std::int64_t moment = 0, delay = 0, length = 0;
    std::int64_t times = 1, round = 0;
    unsigned parts = 0; // of the target, see TweenPart
    int frame = 0;      // when it was created
    Ease ease = Ease::Linear;
    Overshoot overshoot;
    Loop loop = Loop::Restart;
    Pace pace = Pace::Scaled;
    bool hasTarget = false, isBegun = false, isOver = false, despawns = false;
    bool isReplaced = false;         // only its time continues
    bool isAdditive = false;         // swings around the value of the others
    const State* sequence = nullptr; // the sequence that it is a part of
    std::unique_ptr<Motion> motion;
    Callback<> then;
private:
    void Begin();
    void Apply(float share);
};

// All running tweens. Nothing is freed during a pass, so tweens may end themselves and others.
struct Tweens {
    static Tween::State& Add(const Ref<Object>& target, float seconds, std::unique_ptr<Motion> motion = nullptr);
    static Tween::State& Add(const Ref<Object>& target, const TweenValue& value, Vec4 to, float seconds,
                             std::unique_ptr<Motion> motion = nullptr);
    static std::unique_ptr<Tween::State> Take(Tween::State& tween); // removes it from the running ones
    static void MoveToSteps(Tween::State& tween);
    static void End(Tween::State& tween); // without calling Then
    static void ReplaceEarlier(const Tween::State& later);
};

std::int64_t Micros(float seconds);
} // namespace engine
