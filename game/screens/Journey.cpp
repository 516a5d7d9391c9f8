#include "game/screens/Journey.h"

#include <cmath>

#include "engine/ui/UiTweens.h"
#include "framework/data/AudioMgr.h"
#include "framework/data/LanguageTable.h"
#include "game/buildings/IslandPlan.h"
#include "game/entities/GameCamMgr.h"
#include "game/ids/AudioID.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/Names.h"

namespace game {
using engine::Ease;

constexpr float CROSSING = 1.6f; // seconds

void Journey::OnCreate()
{
    m_Touches->onClick.Add({this, [this] { m_isSkipped = true; }});
}

void Journey::Prepare(bool isOn)
{
    m_isSkipped = false;
    m_Moored->SetActive(!isOn);
}

void Journey::SetSail()
{
    constexpr float BESIDE = 620, SWELL = 12, LIST = 4; // units from the middle, units high; degrees that it leans over
    object().SetActive(true);
    m_Sky->SetPlace(Vec2(0));
    m_Sea->SetPlace(Vec2(0));
    m_Title->object().SetActive(false);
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
    constexpr float BEAT = 0.22f, FOLDED = 0.3f; // seconds; how high wings stand at the end of a beat
    AudioMgr::S().PlaySound(AudioID::GULLS);
    m_Flock->SetPlace(FROM);
    PlaceTo(m_Flock, TO, CROSSING + 0.3f).With(Ease::Linear);
    float beat = BEAT;
    for (const Ref<SceneObject>& gull : m_Gulls) {
        engine::KillTweens(gull);
        gull->SetLocalScale(1);
        engine::ScaleTo(gull, {1, FOLDED, 1}, beat).With(Ease::InOutSine).Repeat(12, engine::Loop::BackAndForth);
        beat += 0.04f; // none beats like the others
    }
}

void Journey::LookDown()
{
    constexpr float METRES = 150;
    if (const Ref<IslandPlan> island = IslandPlan::Current())
        GameCamMgr::S().LookFromAbove(island->middle(), METRES);
}

void Journey::ShowName()
{
    const int map = WorldInfoMgr::data().mapData.mapIndex;
    m_TxtNumber->SetText(TDLanguageTable::GetFormat("Map_number", map + 1));
    m_TxtName->SetText(NameOfMap(map));
    m_TxtNews->SetText(TDLanguageTable::Get(Format("Map_news{0}", map + 1)));
    m_Title->object().SetActive(true);
    m_Title->opacity = 0;
    m_Title->object().SetLocalScale(0.6f);
    OpacityTo(m_Title, 1, 0.2f).After(0.2f);
    engine::ScaleTo(m_Title->object(), 1, 0.4f).After(0.2f).With(Ease::OutBack);
}

engine::Wait Journey::Pause(float seconds) const
{
    const double end = Clock::unscaled() + seconds;
    return engine::Until([this, end] { return m_isSkipped || Clock::unscaled() >= end; });
}

Routine Journey::Arrive()
{
    constexpr float LOOK = 2.2f, RIDE = 1.5f, HURRIED = 0.4f, PARTING = 0.6f;
    constexpr Vec2 HIGH{0, 1500};
    PlaceTo(m_Sky, HIGH, PARTING).With(Ease::InOutQuad);
    PlaceTo(m_Sea, -HIGH, PARTING).With(Ease::InOutQuad);
    if (!m_isSkipped)
        ShowName();
    co_await Pause(LOOK);
    OpacityTo(m_Title, 0, 0.3f);
    GameCamMgr::S().RideDown(m_isSkipped ? HURRIED : RIDE);
    co_await Pause(RIDE);
    if (m_isSkipped && GameCamMgr::S().isCamMoved())
        GameCamMgr::S().RideDown(HURRIED);
    object().SetActive(false);
}
} // namespace game
