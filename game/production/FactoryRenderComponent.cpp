#include "game/production/FactoryRenderComponent.h"

#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "game/entities/EffectControl.h"
#include "game/ids/EventID.h"
#include "game/production/FactoryBuildingCtrller.h"
#include "game/production/FactoryMachineCtrller.h"
#include "game/production/WarehouseRenderComponent.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/BuildingTables.h"

namespace game {
constexpr float CHECK_SECONDS = 0.5f;

FactoryRenderComponent::FactoryRenderComponent(const TDFactoryConf& row, WarehouseItemData& in, WarehouseItemData& out,
                                               WarehouseRenderComponent& inPile, Vec3 outPoint)
    : m_Conf(row), m_In(in), m_Out(out), m_inPile(inPile), m_outPoint(outPoint)
{}

void FactoryRenderComponent::InitComponent(EntityMonoBase& owner)
{
    EntityComponent::InitComponent(owner);
    m_factory = m_Owner.As<FactoryBuildingCtrller>();
    m_MachineCtrller = owner.object().FindBelow<FactoryMachineCtrller>();
    Listen(EventID::OnUpgradeInfo, this, &FactoryRenderComponent::OnUpgradeInfo);
    OnUpgradeInfo({m_Conf.efficiencyUpId});
}

// How long a piece is in the machine.
float FactoryRenderComponent::cycleSeconds() const
{
    constexpr float SHORTEST = 0.1f;
    WorldData& world = WorldInfoMgr::data();
    return std::max(SHORTEST,
                    world.upgradeData.ValueOf(m_Conf.efficiencyUpId) - world.employeeData.SecondsSavedAt(m_Conf.id));
}

bool FactoryRenderComponent::mayStart() const
{
    return m_In->count() > 0 && (m_factory->isWarmingUp() || !m_Out->IsNumOverLimit(m_Conf.prodItemNum));
}

void FactoryRenderComponent::DoTick(float seconds)
{
    m_CheckTimer -= seconds;
    if (m_CheckTimer <= 0 && mayStart())
        CheckMachineLine();
    else if (m_CheckTimer <= 0)
        m_CheckTimer = CHECK_SECONDS;
    if (m_StopTimer > 0 && (m_StopTimer -= seconds) <= 0 && m_MachineCtrller)
        m_MachineCtrller->SetMachineState(false);
}

void FactoryRenderComponent::CheckMachineLine()
{
    const float seconds = cycleSeconds();
    engine::Spawned model = m_inPile->TakeTop();
    const int variant = m_In->PopItem(-1)->extraIndex;
    m_CheckTimer = seconds / 2;
    m_StopTimer = seconds + 1;
    Run<> finish(this, [this, variant] { Finish(variant); });
    if (!m_MachineCtrller)
        return void(engine::Delay(*this, seconds + 1, std::move(finish)));
    if (!m_MachineCtrller->isRunning())
        m_MachineCtrller->SetMachineState(true);
    engine::FinishTweens(model.get());
    m_MachineCtrller->DoCarryItem(std::move(model), ItemTypeEnum(m_Conf.prodItemType), seconds, m_outPoint,
                                  std::move(finish));
}

void FactoryRenderComponent::Finish(int variant)
{
    for (int i = 0; i < m_Conf.prodItemNum; ++i)
        m_Out->AddItem(ItemTypeEnum(m_Conf.prodItemType), variant);
    Send(EventID::OnFactoryProd, m_Conf.prodItemType);
}

void FactoryRenderComponent::OnUpgradeInfo(const Args& args)
{
    constexpr float BELT_SPEED = 1250; // of a machine that takes a second
    const int upgrade = args.Int(0);
    if (!m_MachineCtrller)
        return;
    if (upgrade == m_Conf.efficiencyUpId)
        m_MachineCtrller->UpdateMaxSpeed(BELT_SPEED / cycleSeconds());
    if (m_factory->curState() == BuildingStateEnum::Activated &&
        (upgrade == m_Conf.efficiencyUpId || upgrade == m_Conf.workerCountUpId || upgrade == m_Conf.workerPackUpId)) {
        EffectControl::S().PlayPosEffect("Pre_EffUpgrade", m_MachineCtrller->position());
        engine::PunchScale(m_MachineCtrller->object(), {0, 0.2f, 0}, 0.2f);
    }
}
} // namespace game
