#include "game/fields/SoilBuildingCtrller.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Spawn.h"
#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Log.h"
#include "framework/core/RandomHelper.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/EffectControl.h"
#include "game/entities/EntityMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/fields/GraduallyGrowCtrller.h"
#include "game/ids/events/People.h"
#include "game/ids/events/Trade.h"
#include "game/records/WorldInfoMgr.h"
#include "game/roles/RoleFarmTriggerCtrller.h"
#include "game/signs/WorldNormalUIPanel.h"
#include "game/tables/ItemTables.h"

namespace game {
using engine::Seconds;

void SoilBuildingCtrller::DoOnActivate(bool)
{
    if (m_PropType <= 0)
        return Log::e("the soil building has no prop set, please check it out.");
    Listen(Events::OnRainForceGrow, this, &SoilBuildingCtrller::OnRainGrow);
    m_Data = WorldInfoMgr::data().buildingData.GetBuildingSoilData(m_BuildingId);
    const bool isNew = m_Data->lstPieceData.empty();
    for (int i = int(m_Data->lstPieceData.size()); i < m_Plots->childCount(); ++i) {
        const Vec3 place = m_Plots->child(i).localPosition();
        m_Data->lstPieceData.push_back({.index = Format("{0};{1};{2}", place.x, place.y, place.z),
                                        .soilState = int(SoilState::Growned),
                                        .type = m_PropType});
    }
    for (int i = 0; i < m_Plots->childCount(); ++i) {
        m_states.push_back(SoilState(pieceOf(i).soilState));
        ShowPlot(i);
        if (isNew)
            DropIn(i);
    }
    ConnectedSoilBuildingGroup& group = SoilGroups::S().CheckSoilGroup(m_PropType);
    group.AddLand(*this);
    for (int i = 0; i < plotCount(); ++i)
        group.UpdateSoilState(stateOf(i));
}

SoilPieceData& SoilBuildingCtrller::pieceOf(int plot) const { return m_Data->lstPieceData[std::size_t(plot)]; }

void SoilBuildingCtrller::ShowPlot(int plot)
{
    CropOf(plot)->SetActive(stateOf(plot) == SoilState::Growned);
    SeedsOf(plot)->SetActive(stateOf(plot) == SoilState::CanWater);
}

// The plots of a new field drop in one after the other.
void SoilBuildingCtrller::DropIn(int plot)
{
    constexpr float HEIGHT = 2, BEGIN = 0.2f, INTERVAL = 0.02f, SECONDS = 0.4f;
    const Ref<SceneObject> soil = m_Plots->child(plot);
    const Vec3 place = soil->localPosition();
    soil->SetLocalPosition(place + Vec3(0, HEIGHT, 0));
    soil->SetLocalScale(0);
    const float delay = BEGIN + INTERVAL * float(plot);
    engine::MoveLocalTo(soil, place, SECONDS).After(delay);
    engine::ScaleTo(soil, 1, SECONDS).After(delay);
}

void SoilBuildingCtrller::UpdateState(int plot, SoilState state)
{
    m_states[std::size_t(plot)] = state;
    if (state == SoilState::Waiting)
        return;
    pieceOf(plot).soilState = int(state);
    SoilGroups::S().CheckSoilGroup(m_PropType).UpdateSoilState(state);
}

void SoilBuildingCtrller::GrowSeeds(int plot)
{
    constexpr float GROWTH = 1;
    const Ref<SceneObject> seeds = SeedsOf(plot);
    seeds->SetActive(true);
    seeds->SetLocalScale(0);
    engine::ScaleTo(seeds, 1, GROWTH);
    UpdateState(plot, SoilState::Waiting);
    engine::Delay(*this, GROWTH, {this, [this, plot] { UpdateState(plot, SoilState::CanWater); }});
}

void SoilBuildingCtrller::GetWater(int plot)
{
    constexpr float GROWTH = 1.2f;
    SeedsOf(plot)->SetActive(false);
    CropOf(plot)->SetActive(true);
    if (const auto parts = CropOf(plot)->Find<GraduallyGrowCtrller>())
        parts->DoGrow(true);
    UpdateState(plot, SoilState::Waiting);
    engine::Delay(*this, GROWTH, {this, [this, plot] { UpdateState(plot, SoilState::Growned); }});
}

void SoilBuildingCtrller::TickOnActive(float)
{
    const auto isBehind = [](SoilState state) { return state != SoilState::Growned && state != SoilState::Waiting; };
    if (!m_regrowth && std::ranges::any_of(m_states, isBehind))
        m_regrowth = Regrow();
}

void SoilBuildingCtrller::OnTriggerStay(engine::Collider& other)
{
    constexpr float REACH = 0.9f;
    const Ref<RoleFarmTriggerCtrller> tools = FarmMgr::S().GetRoleTrigger(other.object().name());
    if (!tools)
        return;
    for (int i = 0; i < plotCount() && tools->type == RoleFarmTriggerType::Harvesting; ++i) // until the hands are full
        if (stateOf(i) == SoilState::Growned && glm::distance(placeOf(i), tools->position()) < REACH)
            HarvestProp(i, tools->ownerId);
}

void SoilBuildingCtrller::HarvestProp(int plot, int harvester)
{
    constexpr int MAXIMUM = 3;
    UpdateState(plot, SoilState::CanSeed);
    CropOf(plot)->SetActive(false);
    const Vec3 place = placeOf(plot) + Vec3(0, 0.5f, 0);
    if (GameCamMgr::S().isInView(place)) {
        EffectControl::S().PlayPosEffect(colorParticleName, place);
        for (int i = RandomHelper::Range(1, MAXIMUM); i > 0; --i)
            FlyHarvest(place, harvester);
    }
    Send(Events::OnFarmerHarvest, harvester, 1, m_PropType);
    Send(Events::OnSoilInteractive, harvester);
}

// The item lands in front of the harvester first, and flies to the harvester from there.
Routine SoilBuildingCtrller::FlyHarvest(Vec3 place, int harvester)
{
    const Ref<EntityMonoBase> role = EntityMgr::S().FindEntityById(harvester);
    const engine::Spawned item = engine::Spawn(TDItemConfTable::GetItemModel(ItemTypeEnum(m_PropType)));
    if (!item || !role)
        co_return;
    const float size = item->localScale().x;
    const Vec3 direction = engine::Euler({0, RandomHelper::Range(-60.0f, 60.0f), 0}) * role->object().forward();
    item->SetPosition(place);
    item->SetLocalScale(0);
    engine::ScaleTo(item.get(), size, 0.3f);
    co_await engine::JumpTo(item.get(), {place.x + 1.3f * direction.x, 0, place.z + 1.3f * direction.z}, 1.8f, 0.7f);
    if (!role)
        co_return;
    engine::ScaleTo(item.get(), 0.3f * size, 0.3f);
    co_await engine::JumpTo(item.get(), role->position() + Vec3(0, 1, 0), 0.8f, 0.3f);
}

Routine SoilBuildingCtrller::Regrow()
{
    m_GrowTip = WorldNormalUIPanel::SetProgressTip(*this, position(), ItemTypeEnum(m_PropType), m_GrowTime);
    co_await engine::RealSeconds(m_GrowTime);
    RipenAll();
}

void SoilBuildingCtrller::RipenAll()
{
    WorldNormalUIPanel::HideBubble(std::exchange(m_GrowTip, {}));
    for (int i = 0; i < plotCount(); ++i)
        if (stateOf(i) == SoilState::CanSeed || stateOf(i) == SoilState::CanWater)
            GetWater(i);
}

void SoilBuildingCtrller::OnRainGrow()
{
    m_regrowth.Stop();
    RipenAll();
}
} // namespace game
