#include "game/screens/Journey.h"

#include <cmath>

#include "engine/ui/UiTweens.h"
#include "framework/data/AudioMgr.h"
#include "game/ids/AudioID.h"

namespace game {
using engine::Ease;

constexpr float CROSSING = 1.6f; // seconds

void Journey::Prepare(bool isJourney)
{
    m_Arrival->Prepare();
    m_Moored->SetActive(!isJourney);
}

void Journey::SetSail()
{
    constexpr float BESIDE = 620, SWELL = 12, LIST = 4; // units from the centre, units of height; degrees of tilt
    object().SetActive(true);
    m_Sky->SetPlace(Vec2(0));
    m_Sea->SetPlace(Vec2(0));
    m_Crossing->opacity = 0;
    OpacityTo(m_Crossing, 1, 0.15f);
    AudioMgr::S().PlaySound(AudioID::AUDIO_BOATLEAVE);
    Fly();
    m_voyage = engine::Animate(*this, -1, 1, CROSSING, [this](float share) {
        const float wave = 7 * share;
        m_Boat->SetPlace({BESIDE * share, SWELL * std::sin(wave)});
        m_Boat->object().SetLocalAngles({0, 0, LIST * std::cos(wave)});
    });
    m_voyage.With(Ease::Linear);
}

void Journey::Fly()
{
    constexpr Vec2 FROM{-180, 0}, TO{160, 90};
    constexpr float BEAT = 0.22f, FOLDED = 0.3f; // seconds; vertical scale of the wings at the end of a beat
    AudioMgr::S().PlaySound(AudioID::GULLS);
    m_Flock->SetPlace(FROM);
    PlaceTo(m_Flock, TO, CROSSING + 0.3f).With(Ease::Linear);
    float beat = BEAT;
    for (const Ref<SceneObject>& gull : m_Gulls) {
        engine::KillTweens(gull);
        gull->SetLocalScale(1);
        engine::ScaleTo(gull, {1, FOLDED, 1}, beat).With(Ease::InOutSine).Repeat(12, engine::Loop::BackAndForth);
        beat += 0.04f; // so that the gulls don't flap in sync
    }
}

Routine Journey::Arrive()
{
    co_await m_Arrival->Play(m_Sky, m_Sea);
    object().SetActive(false);
}
} // namespace game
