#include "game/signs/EffFlyMoneyCtrl.h"

#include "engine/base/Random.h"
#include "engine/scene/Spawn.h"
#include "engine/ui/UiTweens.h"

namespace game {
using engine::Ease;

constexpr float BURST = 0.1f; // seconds

// Each one waits a little longer than the one before it.
static float DelayOf(int piece) { return BURST + 0.01f * float(piece * (piece + 1)) / 2; }

float EffFlyMoneyCtrl::last() const { return DelayOf(object().childCount() - 1) + m_Duration; }

Ref<EffFlyMoneyCtrl> EffFlyMoneyCtrl::PlayMoneyEff(const Asset<engine::Template>& effect, Vec3 from, Vec3 to,
                                                   SceneObject& parent, float scale, Run<> landed)
{
    const Ref<SceneObject> shown = engine::Spawn(effect, parent).Release();
    if (!shown)
        return nullptr;
    shown->SetLocalScale(scale);
    const Ref<EffFlyMoneyCtrl> money = shown->Find<EffFlyMoneyCtrl>();
    if (money)
        money->Init(from, to, std::move(landed));
    return money;
}

void EffFlyMoneyCtrl::Init(Vec3 from, Vec3 to, Run<> landed)
{
    object().SetPosition(from);
    m_Callback = std::move(landed);
    m_MoveSum = object().childCount();
    for (int i = 0; i < m_MoveSum; ++i)
        Fly(object().children()[std::size_t(i)], to, DelayOf(i));
}

Routine EffFlyMoneyCtrl::Fly(Ref<SceneObject> piece, Vec3 to, float delay)
{
    constexpr float FADES = 0.2f;
    piece->SetLocalPosition(Vec3(engine::Random::InUnitCircle() * m_Radius, 0));
    piece->SetLocalScale(0);
    engine::ScaleTo(piece, 1, BURST).With(Ease::OutBack);
    co_await engine::MoveTo(piece, to, m_Duration).With(Ease::InSine).After(delay);
    std::exchange(m_Callback, {})();
    engine::ScaleTo(piece, m_Swelling, FADES);
    co_await engine::FadeTo(piece->Find<engine::Graphic>(), 0, FADES);
    if (--m_MoveSum == 0)
        engine::Despawn(object());
}
} // namespace game
