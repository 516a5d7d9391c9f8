#include "game/production/FactoryRenderComponent.h"

#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/entities/EffectControl.h"
#include "game/ids/events/Upgrades.h"
#include "game/production/FactoryMachineCtrller.h"
#include "game/production/FactoryWork.h"
#include "game/production/WarehouseRenderComponent.h"
#include "game/tables/BuildingTables.h"

namespace game {
FactoryRenderComponent::FactoryRenderComponent(const TDFactoryConf& row, FactoryWork& work,
                                               WarehouseRenderComponent& inPile, Vec3 outPoint)
    : m_Conf(row), m_work(work), m_inPile(inPile), m_outPoint(outPoint)
{}

void FactoryRenderComponent::InitComponent(EntityMonoBase& owner)
{
    EntityComponent::InitComponent(owner);
    m_MachineCtrller = owner.object().FindBelow<FactoryMachineCtrller>();
    m_work->onBegin = {this, &FactoryRenderComponent::Carry};
    Listen(Events::OnUpgradeInfo, this, &FactoryRenderComponent::OnUpgradeInfo);
    OnUpgradeInfo(m_Conf.efficiencyUpId);
}

void FactoryRenderComponent::DoTick(float)
{
    if (const bool isBusy = m_work->secondsLeft() > 0; m_MachineCtrller && m_MachineCtrller->isRunning() != isBusy)
        m_MachineCtrller->SetMachineState(isBusy);
}

void FactoryRenderComponent::Carry(float seconds)
{
    engine::Spawned model = m_inPile->TakeTop();
    if (!m_MachineCtrller)
        return;
    if (!m_MachineCtrller->isRunning())
        m_MachineCtrller->SetMachineState(true);
    engine::FinishTweens(model.get());
    m_MachineCtrller->DoCarryItem(std::move(model), ItemTypeEnum(m_Conf.prodItemType), seconds, m_outPoint);
}

void FactoryRenderComponent::OnUpgradeInfo(UpgradeId upgrade)
{
    constexpr float BELT_SPEED = 1250; // for a cycle of one second
    if (!m_MachineCtrller)
        return;
    if (upgrade == m_Conf.efficiencyUpId)
        m_MachineCtrller->UpdateMaxSpeed(BELT_SPEED / m_work->cycleSeconds());
    if (m_Owner.As<BuildingCtrller>()->curState() == BuildingStateEnum::Activated &&
        (upgrade == m_Conf.efficiencyUpId || upgrade == m_Conf.workerCountUpId || upgrade == m_Conf.workerPackUpId)) {
        EffectControl::S().PlayPosEffect("Pre_EffUpgrade", m_MachineCtrller->position());
        engine::PunchScale(m_MachineCtrller->object(), {0, 0.2f, 0}, 0.2f);
    }
}
} // namespace game
