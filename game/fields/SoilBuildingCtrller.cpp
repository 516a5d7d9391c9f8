#include "game/fields/SoilBuildingCtrller.h"

#include <algorithm>

#include "engine/scene/Spawn.h"
#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "framework/core/RandomHelper.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/EffectControl.h"
#include "game/ids/EventID.h"
#include "game/records/WorldInfoMgr.h"
#include "game/roles/RoleFarmTriggerCtrller.h"
#include "game/signs/WorldNormalUIPanel.h"

namespace game {
using engine::Seconds;

void SoilBuildingCtrller::DoOnActivate(bool)
{
    m_Data = WorldInfoMgr::data().buildingData.GetBuildingSoilData(m_BuildingId);
    for (int i = int(m_Data->lstPieceData.size()); i < m_Plots->childCount(); ++i) {
        const Vec3 place = m_Plots->child(i).localPosition();
        m_Data->lstPieceData.push_back({.index = Format("{0};{1};{2}", place.x, place.y, place.z),
                                        .soilState = int(SoilState::Growned),
                                        .type = m_PropType});
    }
    for (int i = 0; i < m_Plots->childCount(); ++i) {
        const bool isRipe = pieceOf(i).soilState == int(SoilState::Growned);
        CropOf(i)->SetActive(isRipe);
        m_isBare |= !isRipe;
    }
}

SoilPieceData& SoilBuildingCtrller::pieceOf(int plot) const { return m_Data->lstPieceData[std::size_t(plot)]; }

void SoilBuildingCtrller::TickOnActive(float)
{
    if (m_isBare && !m_regrowth)
        m_regrowth = Regrow();
}

void SoilBuildingCtrller::OnTriggerStay(engine::Collider& other)
{
    constexpr float REACH = 0.9f;
    const Ref<RoleFarmTriggerCtrller> tools = FarmMgr::S().GetRoleTrigger(other.object().name());
    if (!tools || !m_Data)
        return;
    for (int i = 0; i < m_Plots->childCount(); ++i)
        if (pieceOf(i).soilState == int(SoilState::Growned) &&
            glm::distance(m_Plots->child(i).position(), tools->position()) < REACH)
            HarvestProp(i, tools->ownerId);
}

void SoilBuildingCtrller::HarvestProp(int plot, int harvester)
{
    constexpr int MOST = 3;
    pieceOf(plot).soilState = int(SoilState::CanSeed);
    m_isBare = true;
    CropOf(plot)->SetActive(false);
    const Vec3 place = m_Plots->child(plot).position() + Vec3(0, 0.5f, 0);
    EffectControl::S().PlayPosEffect(colorParticleName, place);
    for (int i = RandomHelper::Range(1, MOST); i > 0; --i)
        FlyHarvest(place);
    Send(EventID::OnFarmerHarvest, harvester, 1, m_PropType);
    Send(EventID::OnSoilInteractive, harvester);
}

// Out before the player's feet, and from there to him.
Routine SoilBuildingCtrller::FlyHarvest(Vec3 place)
{
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    const engine::Spawned item = engine::Spawn(m_Harvest);
    if (!item || !player)
        co_return;
    const float size = item->localScale().x;
    const Vec3 way = engine::Euler({0, RandomHelper::Range(-60.0f, 60.0f), 0}) * player->forward();
    item->SetPosition(place);
    item->SetLocalScale(0);
    engine::ScaleTo(item.get(), size, 0.3f);
    co_await engine::JumpTo(item.get(), {place.x + 1.3f * way.x, 0, place.z + 1.3f * way.z}, 1.8f, 0.7f);
    engine::ScaleTo(item.get(), 0.3f * size, 0.3f);
    co_await engine::JumpTo(item.get(), player->position() + Vec3(0, 1, 0), 0.8f, 0.3f);
}

Routine SoilBuildingCtrller::Regrow()
{
    constexpr float GROWTH = 1.2f;
    const Ref<WorldBubble> tip = WorldNormalUIPanel::SetProgressTip(*this, position(), m_GrowTime);
    co_await Seconds(m_GrowTime);
    WorldNormalUIPanel::HideBubble(tip);
    m_isBare = false;
    std::vector<int> growing;
    for (int i = 0; i < m_Plots->childCount(); ++i)
        if (pieceOf(i).soilState != int(SoilState::Growned)) {
            growing.push_back(i);
            CropOf(i)->SetActive(true);
            CropOf(i)->SetLocalScale(0);
            engine::ScaleTo(CropOf(i), 1, RandomHelper::Range(0.6f, GROWTH)).With(engine::Ease::OutBack);
        }
    co_await Seconds(GROWTH);
    for (const int plot : growing)
        pieceOf(plot).soilState = int(SoilState::Growned);
}
} // namespace game
