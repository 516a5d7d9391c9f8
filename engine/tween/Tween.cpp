#include "engine/tween/Tween.h"

#include "engine/tween/TweenState.h"

namespace engine {
Tween::Tween(State& state) : m_state(state) {}

Tween& Tween::With(Ease ease, Overshoot overshoot)
{
    m_state->ease = ease;
    m_state->overshoot = overshoot;
    return *this;
}

Tween& Tween::After(float seconds)
{
    m_state->delay = Micros(seconds);
    return *this;
}

Tween& Tween::Repeat(int times, Loop loop)
{
    m_state->times = times < 0 ? -1 : std::max(times, 1);
    m_state->loop = loop;
    if (times < 0)
        m_state->length = std::max<std::int64_t>(m_state->length, 1);
    return *this;
}

Tween& Tween::Unscaled()
{
    m_state->pace = State::Pace::Unscaled;
    return *this;
}

Tween& Tween::InPhysicsSteps()
{
    Tweens::MoveToSteps(*m_state);
    return *this;
}

Tween& Tween::Then(Callback<> call)
{
    m_state->then = std::move(call);
    return *this;
}

Tween& Tween::ThenDespawn()
{
    m_state->despawns = true;
    return *this;
}

void Tween::Kill()
{
    if (m_state)
        Tweens::End(*m_state);
}

void Tween::await_suspend(std::coroutine_handle<> routine)
{
    Until([state = m_state] { return !state; }).await_suspend(routine);
}

namespace {
struct SetMotion : Motion {
    explicit SetMotion(std::function<void(float)> made) : set(std::move(made)) {}
    void Show(Tween::State& tween, float share) override { set(glm::mix(tween.from.x, tween.to.x, share)); }

    std::function<void(float)> set;
};

struct Part {
    std::unique_ptr<Tween::State> tween;
    std::int64_t begin = 0;
    bool isPast = false;
};
} // namespace

// The parts of a sequence follow its clock.
struct PartsMotion : Motion {
    void Show(Tween::State& sequence, float share) override
    {
        const std::int64_t next = std::llround(double(share) * double(sequence.length));
        if (next < now)
            GoBack(next);
        now = next;
        for (Part& part : parts) {
            if (sequence.isOver)
                return; // the callback of a part has ended it
            if (part.isPast || now < part.begin)
                continue;
            part.isPast = part.tween->isOver || part.tween->isGone() || part.tween->Show(now - part.begin);
            if (part.isPast && !part.tween->isOver)
                part.tween->CallThen();
        }
    }

    void GoBack(std::int64_t next)
    {
        for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
            const std::int64_t own = next - part->begin;
            if (part->tween->isBegun && own < part->tween->end() && !part->tween->isOver && !part->tween->isGone()) {
                part->tween->Show(std::max<std::int64_t>(own, 0));
                part->isPast = false;
            }
        }
    }

    void YieldTo(const Tween::State& later) override
    {
        for (const Part& part : parts)
            part.tween->YieldTo(later);
    }

    std::vector<Part> parts;
    std::int64_t now = 0;
};

Tween Combine(std::vector<Tween> tweens, bool areTogether)
{
    auto motion = std::make_unique<PartsMotion>();
    std::int64_t length = 0;
    for (const Tween& tween : tweens) {
        std::unique_ptr<Tween::State> state = tween ? Tweens::Take(*tween.m_state) : nullptr;
        if (!state)
            continue;
        if (state->times < 0) {
            WriteLog(LogKind::Error, "an endless tween is part of a sequence: it plays once");
            state->times = 1;
        }
        const std::int64_t begin = areTogether ? 0 : length, end = begin + state->end();
        length = std::max(length, end);
        motion->parts.push_back({std::move(state), begin});
    }
    const Ref<Object> target = motion->parts.empty() ? nullptr : motion->parts.front().tween->target;
    Tween::State& sequence = Tweens::Add(target, 0, std::move(motion));
    sequence.length = length;
    for (const Part& part : static_cast<PartsMotion&>(*sequence.motion).parts)
        part.tween->sequence = &sequence;
    return Tween(sequence);
}

Tween Sequence(std::vector<Tween> inOrder) { return Combine(std::move(inOrder), false); }
Tween Together(std::vector<Tween> atOnce) { return Combine(std::move(atOnce), true); }

Tween Animate(Object& owner, float from, float to, float seconds, std::function<void(float)> set)
{
    Tween::State& made = Tweens::Add(owner, seconds, std::make_unique<SetMotion>(std::move(set)));
    made.from.x = from;
    made.to.x = to;
    return Tween(made);
}

Tween Delay(Object& owner, float seconds, Callback<> call)
{
    Tween tween(Tweens::Add(owner, seconds));
    tween.Then(std::move(call));
    return tween;
}

Tween TweenTo(const Ref<Object>& target, const TweenValue& value, Vec4 to, float seconds)
{
    return Tween(Tweens::Add(target, value, to, seconds));
}
} // namespace engine
