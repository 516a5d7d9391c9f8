#include "game/tutorial/FarmGuideMgr.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "game/aims/FarmNewArrowMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/Events.h"
#include "game/ids/Ids.h"
#include "game/people/PlayerCtrller.h"
#include "game/shop/BonusMgr.h"
#include "game/tutorial/NextPlace.h"

namespace game {
using enum BuildingId;
constexpr Vec3 FLAT{1, 0, 1};

// A step whose place is in the world. Some end there, too; the others only show the way while another step waits.
struct WorldStep {
    int id;
    Ref<SceneObject> (*target)();
    float height = 3; // of the arrow
    EventID goal{};
    bool (*isReached)(const Args& event) = nullptr;
};

static bool isAlways(const Args&) { return true; }

static const WorldStep STEPS[] = {
    {10002, &NextPlace::Tree, 6.5f, EventID::OnGuideChopDown, &isAlways},
    {10004, &NextPlace::Tree, 6.5f},
    {20001, &NextPlace::Tree, 1.5f, EventID::OnGuideChopOver, &isAlways},
    {20102, &NextPlace::Sell},
    {20104, &NextPlace::Earn},
    {20002, [] { return NextPlace::Build(LOG_STORE); }, 3, EventID::OnBuildingUnlock,
     [](const Args& event) { return event.Enum<BuildingId>(1) == LOG_STORE; }},
    {30001, &NextPlace::FillStore, 3, EventID::OnWarehouseDataUpdated,
     [](const Args& event) { return event.isFor(LOG_STORE, 3) && event.Bool(2); }},
    {40001, &NextPlace::Earn},
    {60001, &NextPlace::TakeLogs, 3, EventID::OnWarehouseDataUpdated,
     [](const Args& event) { return event.isFor(LOG_STORE, 4) && event.Int(3) == FarmMgr::S().player()->entityID(); }},
    {60002, &NextPlace::FeedMill},
    {60004, &NextPlace::TakePeeled},
    {60006, &NextPlace::Earn},
    {80001, [] { return BonusMgr::S().box(); }, 3.5f},
    {80004, &NextPlace::Earn},
    {80009, &NextPlace::Earn},
};

static Ref<SceneObject> MakeArrow(const char* name)
{
    const auto original = engine::Assets::Load<engine::Template>(name);
    if (!original)
        return nullptr;
    SceneObject& arrow = Instantiate(original);
    arrow.KeepAcrossScenes();
    arrow.SetActive(false);
    return arrow;
}

void FarmGuideMgr::Init()
{
    if (m_GoArrowMan)
        return;
    m_GoArrowMan = MakeArrow("GuideArrowPrefab");
    m_GoArrowGuidePos = MakeArrow("GuideArrowPrefab1");
    Listen(Events::OnGuideCommandStart, this, &FarmGuideMgr::OnGuideCommandStart);
}

void FarmGuideMgr::StartGuide(const Ref<SceneObject>& target, float height)
{
    m_Target = target;
    m_Height = height;
}

void FarmGuideMgr::HideAllArrow()
{
    m_Target = nullptr;
    m_Step = nullptr;
    m_Goal.UnRegisterAll();
    FarmNewArrowMgr::S().SetCurGuideByPos(false, {});
}

void FarmGuideMgr::OnGuideCommandStart(int id)
{
    const auto step = std::ranges::find(STEPS, id, &WorldStep::id);
    if (step == std::end(STEPS))
        return;
    m_Step = step;
    m_Goal.UnRegisterAll();
    if (step->isReached)
        m_Goal.Register(step->goal, {this, &FarmGuideMgr::Answer});
    StartGuide(step->target(), step->height);
}

void FarmGuideMgr::EndStep(int step)
{
    if (m_Step && m_Step->id == step)
        HideAllArrow();
}

void FarmGuideMgr::Answer(const Args& args)
{
    if (!m_Step->isReached(args))
        return;
    const int step = m_Step->id;
    HideAllArrow();
    Send(Events::OnGuideCommandEnd, step);
}

// The player may run ahead, or do something else: the place is looked up anew, and the way on the ground leads there.
void FarmGuideMgr::OnFrame(float seconds)
{
    constexpr float FRESH = 0.25f;
    if (!m_Step || (m_age += seconds) < FRESH)
        return;
    m_age = 0;
    m_Target = m_Step->target();
    FarmNewArrowMgr::S().SetCurGuideByPos(bool(m_Target), m_Target ? m_Target->position() : Vec3(0));
}

void FarmGuideMgr::OnLateFrame(float)
{
    constexpr float NEAR = 3;
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    const bool isShown = m_Target && player;
    const Vec3 way = isShown ? (m_Target->position() - player->position()) * FLAT : Vec3(0);
    m_GoArrowGuidePos->SetActive(isShown);
    m_GoArrowMan->SetActive(isShown && glm::length(way) > NEAR);
    if (!isShown)
        return;
    m_GoArrowGuidePos->SetPosition(m_Target->position() * FLAT + Vec3(0, m_Height, 0));
    m_GoArrowMan->SetPosition(player->position() + Vec3(0, 0.1f, 0));
    m_GoArrowMan->LookAt(m_GoArrowMan->position() + way);
}
} // namespace game
