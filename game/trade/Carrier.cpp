#include "game/trade/Carrier.h"

#include <utility>

#include "framework/data/AudioMgr.h"

namespace game {
using engine::Spawned;

Vec3 Carrier::NextPlace() const // twelve per layer
{
    const int i = int(m_crates.size());
    return m_FirstCrate + Vec3(float(i % 12 / 3) * 0.45f, float(i / 12) * 0.352f, float(i % 3) * 0.5f);
}

void Carrier::AddCrate()
{
    Spawned crate = engine::Spawn(engine::Assets::Load<engine::Template>("DeckCrate"), object());
    if (crate) {
        crate->SetLocalPosition(NextPlace());
        crate->SetLocalScale(0);
        engine::ScaleTo(crate.get(), 1, 0.05f).After(FLIGHT);
    }
    m_crates.push_back(std::move(crate));
}

// The piece jumps on deck and becomes a crate there.
void Carrier::Load(Spawned piece)
{
    const Vec3 place = NextPlace();
    AddCrate();
    const Ref<SceneObject> model = piece.Release();
    if (model) {
        model->SetParent(object());
        engine::RotateBy(model, {0, 90, 0}, FLIGHT);
        engine::JumpLocalTo(model, place, 2, FLIGHT).ThenDespawn();
    }
    engine::Delay(*this, FLIGHT, {this, &Carrier::Bounce});
}

// Pieces arrive faster than a bounce takes. Restarting it for each one would make the carrier tremble.
void Carrier::Bounce()
{
    if (!m_bounce)
        m_bounce = engine::PunchScale(object(), {-0.1f, 0.3f, 0.05f}, 0.2f, 1);
}

// Plays where the carrier is loaded, so that it is heard there.
void Carrier::Honk(std::string_view horn) const
{
    constexpr float NEAR = 8, FAR = 16; // metres
    AudioMgr::S().PlaySound3D(horn, *object().parent(), NEAR, FAR);
}
} // namespace game
