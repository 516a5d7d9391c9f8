#include "engine/tween/TweenState.h"

#include "engine/scene/Spawn.h"

namespace engine {
void Tween::State::Write(const Vec4& now)
{
    if (value && !isReplaced && hasTarget)
        value->write(*target, now);
}

void Tween::State::Begin()
{
    isBegun = true;
    if (hasTarget) {
        if (parts)
            Tweens::ReplaceEarlier(*this);
        if (value)
            from = value->read(*target);
    }
    if (motion)
        motion->Begin(*this);
}

// Punches and shakes only give way to each other.
void Tween::State::YieldTo(const State& later)
{
    if (motion)
        motion->YieldTo(later);
    if (!isBegun || isReplaced || !(parts & later.parts) || !(target == later.target) ||
        (later.isAdditive && !isAdditive))
        return;
    if (isAdditive)
        Write(from);
    isReplaced = true;
}

void Tween::State::Apply(float share)
{
    const float eased = ease == Ease::Linear ? share : Eased(ease, share, overshoot);
    if (motion)
        motion->Show(*this, eased);
    else
        Write(glm::mix(from, to, eased));
}

bool Tween::State::Show(std::int64_t at)
{
    at -= delay;
    if (at < 0 && !isBegun)
        return false;
    if (!isBegun)
        Begin();
    at = std::max<std::int64_t>(at, 0);
    const auto shareIn = [this](std::int64_t itsRound, float share) {
        return loop == Loop::BackAndForth && itsRound % 2 == 1 ? 1 - share : share;
    };
    if (const std::int64_t passed = at - round * length; passed < 0 || passed >= length) {
        const std::int64_t next = length > 0 ? at / length : times;
        if (times > 0 && next >= times) {
            Apply(shareIn(times - 1, 1));
            return true;
        }
        if (next > round) // each round must reach its end value
            Apply(shareIn(next - 1, 1));
        round = next;
    }
    Apply(shareIn(round, float(at - round * length) / float(length)));
    return false;
}

static bool isDying(const Ref<Object>& target)
{
    if (const Ref<SceneObject> object = target.As<SceneObject>())
        return object->isDying();
    const Ref<Component> component = target.As<Component>();
    return component && (component->isDying() || component->object().isDying());
}

void Tween::State::CallThen()
{
    if (isGone() || isDying(target))
        return;
    const Ref<SceneObject> instance = despawns ? target.As<SceneObject>() : nullptr;
    const Callback<> call = then; // the callback may end this tween
    Guard("a tween's end", call);
    Despawn(instance);
}
} // namespace engine
