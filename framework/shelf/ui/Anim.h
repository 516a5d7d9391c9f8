#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "framework/Engine.h"

namespace game {
// Movements for things of panels and of the world. Loops: -1 is for ever.
struct Anim {
    using Target = const Ref<SceneObject>&;

    static engine::Tween PlayBreathEffect(Target target, float seconds, float delay, int loops);
    static engine::Tween PlayJellyEffect(Target target, float scale, int loops); // grows to so much, and back
    static engine::Tween PlayShakeEffect(Target target, float seconds);          // the same once, by a tenth
    static engine::Tween PlayRotateEffect(Target target, float degrees, float seconds, int loops); // to either side
    static engine::Tween PlayMoveX(Target target, float to, float seconds); // again and again from where it is
    static engine::Tween PlayMoveY(Target target, float to, float seconds); // once, instead of what moved it so far
    static engine::Tween PlayMoveUpDown(Target target, float range, float seconds);
    static engine::Tween PlayPingPongMoveX(Target target, float range, float seconds);
    // A white light that grows out of nothing and fades.
    static engine::Tween PlayLargenEffect(const Ref<engine::Graphic>& image, float seconds); // once, faint and large
    static engine::Tween PlayShine(const Ref<engine::Graphic>& image, float seconds, float delay); // for ever
};
} // namespace game
