#include "game/goals/FarmNewArrowMgr.h"

#include <array>

#include "engine/navigation/Navigation.h"
#include "engine/scene/Template.h"
#include "game/buildings/FarmMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"

namespace game {

void FarmNewArrowMgr::Init()
{
    if (const int place = PlayerInfoMgr::data().guideData.arrowPlace; place >= 0)
        SetCurrentGuide(true, place);
}

void FarmNewArrowMgr::SetCurrentGuide(bool isOpen, int place)
{
    constexpr std::array<Vec3, 11> PLACES{{{6.45f, -2.65f, -0.91f},
                                           {23.74f, 0.3f, 5.39f},
                                           {36.28f, 0.3f, 7.7f},
                                           {23.68f, 0.3f, 7.7f},
                                           {31.53f, 0.3f, 7.7f},
                                           {52.14f, 0.3f, 7.7f},
                                           {41.2f, 0.3f, 7.7f},
                                           {47.18f, 0.3f, 7.7f},
                                           {64.22f, 0.3f, 7.86f},
                                           {63.57f, 0.3f, 4.66f},
                                           {41.21f, 0.3f, 3.01f}}};
    PlayerInfoMgr::data().guideData.arrowPlace = place;
    const bool isKnown = place >= 0 && place < int(PLACES.size());
    const bool isHere = WorldInfoMgr::data().mapData.mapIndex == 0; // all places are on the first map
    SetCurGuideByPos(isOpen && isHere, isKnown ? PLACES[std::size_t(place)] : m_TargetPos);
}

void FarmNewArrowMgr::SetCurGuideByPos(bool isOpen, Vec3 position)
{
    m_TargetPos = position;
    m_NeedPath = isOpen;
    m_EndsOnArrival = false;
    m_trailAge = 1;
    if (!isOpen && m_LineRender)
        m_LineRender->Clear();
}

void FarmNewArrowMgr::LeadTo(Vec3 position)
{
    SetCurGuideByPos(true, position);
    m_EndsOnArrival = true;
}

void FarmNewArrowMgr::StopLeading()
{
    if (m_EndsOnArrival)
        SetCurGuideByPos(false, m_TargetPos);
}

void FarmNewArrowMgr::OnFrame(float seconds)
{
    constexpr float UPDATE_INTERVAL = 0.1f;
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    m_trailAge += seconds;
    if (m_NeedPath && m_trailAge >= UPDATE_INTERVAL && player)
        UpdateTrail();
}

void FarmNewArrowMgr::UpdateTrail()
{
    constexpr float HEIGHT = 0.27f;          // above the ground and the pallets of stores
    constexpr float ARRIVAL_DISTANCE = 0.8f; // metres from the end, which is inside every marked zone
    constexpr Vec3 FLAT{1, 0, 1};
    m_trailAge = 0;
    if (!m_LineRender)
        m_LineRender =
            Instantiate(engine::Assets::Load<engine::Template>("GuideWay"), object()).Find<engine::LineRenderer>();
    std::vector<Vec3> path = engine::Navigation::FindPath(FarmMgr::S().TrsPlayer()->position(), m_TargetPos).points;
    const Vec3 here = FarmMgr::S().TrsPlayer()->position();
    if (m_EndsOnArrival && (path.empty() || glm::distance(path.back() * FLAT, here * FLAT) < ARRIVAL_DISTANCE))
        return StopLeading();
    for (Vec3& point : path)
        point.y = HEIGHT;
    m_LineRender->SetPoints(std::move(path));
}
} // namespace game
