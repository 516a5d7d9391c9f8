#include "framework/extras/ui/Anim.h"

namespace game {
using engine::Axis, engine::Ease, engine::Sequence, engine::Tween;

Tween Anim::PlayBreathEffect(Target target, float seconds, float delay, int loops)
{
    const Vec3 rest = target->localScale();
    target->SetLocalScale(rest * 0.95f);
    return Sequence({ScaleTo(target, rest * 1.1f, seconds).With(Ease::InOutSine),
                     ScaleTo(target, rest * 0.95f, seconds).With(Ease::InOutSine)})
        .Repeat(loops)
        .After(delay);
}

Tween Anim::PlayJellyEffect(Target target, float scale, int loops)
{
    constexpr float SECONDS = 0.1f;
    const Vec3 rest = target->localScale();
    return Sequence({ScaleTo(target, rest * scale, SECONDS), ScaleTo(target, rest, SECONDS)})
        .With(Ease::InOutBounce)
        .Repeat(loops);
}

Tween Anim::PlayShakeEffect(Target target, float seconds)
{
    return Sequence({ScaleTo(target, 1.1f, seconds), ScaleTo(target, 1, seconds)}).With(Ease::OutBack);
}

Tween Anim::PlayRotateEffect(Target target, float degrees, float seconds, int loops)
{
    const Vec3 turn{0, 0, degrees};
    return Sequence({RotateBy(target, turn, seconds), RotateBy(target, -turn, seconds),
                     RotateBy(target, -turn, seconds), RotateBy(target, turn, seconds)})
        .Repeat(loops);
}

Tween Anim::PlayMoveX(Target target, float to, float seconds)
{
    return MoveLocalTo(target, Axis::X, to, seconds).With(Ease::Linear).Repeat(-1);
}

Tween Anim::PlayMoveY(Target target, float to, float seconds)
{
    engine::KillTweens(target);
    return MoveLocalTo(target, Axis::Y, to, seconds).With(Ease::Linear);
}

// To one side, back, to the other side, and back.
static Tween Swing(Anim::Target target, Axis axis, float range, float seconds)
{
    const float rest = target->localPosition()[int(axis)];
    std::vector<Tween> parts;
    for (const float to : {rest + range, rest, rest - range, rest})
        parts.push_back(MoveLocalTo(target, axis, to, seconds).With(Ease::Linear));
    return Sequence(std::move(parts)).Repeat(-1);
}

Tween Anim::PlayMoveUpDown(Target target, float range, float seconds) { return Swing(target, Axis::Y, range, seconds); }

Tween Anim::PlayPingPongMoveX(Target target, float range, float seconds)
{
    constexpr float DELAY = 0.3f;
    return Swing(target, Axis::X, range, seconds).After(DELAY);
}

// Grows and fades in to `alpha` in the first half, and fades out in the second.
static Tween Light(const Ref<engine::Graphic>& image, float seconds, float scale, float alpha)
{
    const auto show = [image, scale, alpha](float share) {
        image->object().SetLocalScale(scale * std::min(1.0f, 2 * share));
        image->SetColor({1, 1, 1, alpha * (share < 0.5f ? 2 * share : 2 - 2 * share)});
    };
    show(0);
    return Animate(*image, 0, 1, 2 * seconds, show);
}

Tween Anim::PlayLargenEffect(const Ref<engine::Graphic>& image, float seconds)
{
    return Light(image, seconds, 1.3f, 0.3f).With(Ease::Linear);
}

Tween Anim::PlayShine(const Ref<engine::Graphic>& image, float seconds, float delay)
{
    return Light(image, seconds, 1, 1).With(Ease::InOutQuad).Repeat(-1).After(delay);
}
} // namespace game
