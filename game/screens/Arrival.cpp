#include "game/screens/Arrival.h"

#include "engine/ui/UiTweens.h"
#include "framework/data/LanguageTable.h"
#include "game/buildings/IslandPlan.h"
#include "game/entities/GameCamMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/Names.h"

namespace game {
using engine::Ease;

void Arrival::OnCreate()
{
    m_Touches->onClick.Add({this, [this] { m_isSkipped = true; }});
}

void Arrival::Prepare()
{
    m_isSkipped = false;
    m_Title->object().SetActive(false);
}

void Arrival::ShowFromAbove()
{
    constexpr float METRES = 150;
    if (const Ref<IslandPlan> island = IslandPlan::Current())
        GameCamMgr::S().LookFromAbove(island->middle(), METRES);
}

void Arrival::ShowName()
{
    constexpr float PARTED = 0.45f; // seconds until the island is visible behind the title
    const int map = WorldInfoMgr::data().mapData.mapIndex;
    m_TxtNumber->SetText(TDLanguageTable::GetFormat("Map_number", map + 1));
    m_TxtName->SetText(NameOfMap(map));
    m_TxtNews->SetText(TDLanguageTable::Get(Format("Map_news{0}", map + 1)));
    m_Title->object().SetActive(true);
    m_Title->opacity = 0;
    m_Title->object().SetLocalScale(0.6f);
    OpacityTo(m_Title, 1, 0.2f).After(PARTED);
    engine::ScaleTo(m_Title->object(), 1, 0.4f).After(PARTED).With(Ease::OutBack);
}

engine::Wait Arrival::Pause(float seconds) const
{
    const double end = Clock::unscaled() + seconds;
    return engine::Until([this, end] { return m_isSkipped || Clock::unscaled() >= end; });
}

Routine Arrival::Play(Ref<engine::RectTransform> sky, Ref<engine::RectTransform> sea)
{
    constexpr float TITLE_SECONDS = 2.2f, DESCENT = 1.5f, FAST_DESCENT = 0.4f, CURTAIN_SECONDS = 0.6f;
    constexpr float OVERHANG = 400; // units by which the sky and sea extend beyond the screen
    const Vec2 away(0, object().Find<engine::RectTransform>()->size().y + OVERHANG);
    PlaceTo(sky, sky->place() + away, CURTAIN_SECONDS).With(Ease::InOutQuad);
    PlaceTo(sea, sea->place() - away, CURTAIN_SECONDS).With(Ease::InOutQuad);
    if (!m_isSkipped)
        ShowName();
    co_await Pause(TITLE_SECONDS);
    OpacityTo(m_Title, 0, 0.3f);
    GameCamMgr::S().FlyDown(m_isSkipped ? FAST_DESCENT : DESCENT);
    co_await Pause(DESCENT);
    if (m_isSkipped && GameCamMgr::S().isCamMoved())
        GameCamMgr::S().FlyDown(FAST_DESCENT);
}
} // namespace game
