#pragma once
#include <cstdint>
#include <memory>

#include "engine/tween/Tween.h"

namespace engine {
// What a tween does beyond a straight line from one value to another.
struct Motion {
    virtual ~Motion() = default;
    virtual void Begin(Tween::State&) {}
    virtual void Show(Tween::State& tween, float share) = 0; // eased
    virtual void GiveWay(const Tween::State&) {}             // passed on to the parts of a sequence
};

// One change on its way. Moments and lengths are whole microseconds, so that many short ones add up to a long one.
struct Tween::State : Object {
    enum class Pace : std::uint8_t { Scaled, Unscaled, Steps };

    bool isGone() const { return hasTarget && !target; }
    std::int64_t end() const { return delay + length * times; } // of one that isn't endless
    bool Show(std::int64_t at);                                 // counted from its making; true from its end on
    void Write(const Vec4& now);
    void GiveWay(const State& later); // which has just begun to change the same value
    void CallThen();

    const TweenValue* value = nullptr;
    Ref<Object> target;
    Vec4 from{0}, to{0};
    std::int64_t moment = 0, delay = 0, length = 0;
    std::int64_t times = 1, round = 0;
    unsigned parts = 0; // of the target's values
    int frame = 0;      // when it was made
    Ease ease = Ease::Linear;
    Swing swing;
    Loop loop = Loop::Restart;
    Pace pace = Pace::Scaled;
    bool hasTarget = false, isBegun = false, isOver = false, despawns = false;
    bool isOverruled = false;     // only its time goes on
    bool liesOver = false;        // swings around whatever the others write
    const State* whole = nullptr; // the sequence that it is a part of
    std::unique_ptr<Motion> motion;
    Callback<> then;
private:
    void Begin();
    void Apply(float share);
};

// All that are running. Nothing is freed before a pass is over, so what runs may end itself and others.
struct Tweens {
    static Tween::State& Add(const Ref<Object>& target, float seconds, std::unique_ptr<Motion> motion = nullptr);
    static Tween::State& Add(const Ref<Object>& target, const TweenValue& value, Vec4 to, float seconds,
                             std::unique_ptr<Motion> motion = nullptr);
    static std::unique_ptr<Tween::State> Take(Tween::State& tween); // out of the running ones
    static void MoveToSteps(Tween::State& tween);
    static void End(Tween::State& tween); // without a word
    static void Overrule(const Tween::State& later);
};

std::int64_t Micros(float seconds);
} // namespace engine
