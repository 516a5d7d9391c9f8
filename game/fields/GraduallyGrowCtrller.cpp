#include "game/fields/GraduallyGrowCtrller.h"

#include "engine/tween/Tween.h"

namespace game {
constexpr float GROWTH = 0.6f, FRUITS_LATER = 0.35f; // seconds

void GraduallyGrowCtrller::Grow(const std::vector<Ref<SceneObject>>& parts, float delay)
{
    for (const Ref<SceneObject>& part : parts) {
        engine::FinishTweens(part); // otherwise a half-grown size would count as the full one
        const Vec3 size = part->localScale();
        part->SetLocalScale(0);
        engine::ScaleTo(part, size, GROWTH).After(delay).With(engine::Ease::OutBack);
    }
}

void GraduallyGrowCtrller::DoGrow(bool withAnim)
{
    object().SetLocalScale(1);
    for (const Ref<SceneObject>& stem : trsRoots)
        stem->SetActive(withAnim);
    if (!withAnim)
        return;
    Grow(trsRoots, 0);
    Grow(trsFruits, FRUITS_LATER);
    engine::Delay(*this, GROWTH + FRUITS_LATER, {this, [this] { DoGrow(false); }});
}
} // namespace game
