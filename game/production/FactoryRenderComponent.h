#pragma once
#include "game/entities/EntityComponent.h"
#include "game/ids/Ids.h"

namespace game {
struct TDFactoryConf;
class FactoryMachineCtrller;
class FactoryWork;
class WarehouseRenderComponent;

// Visualises a factory's work: the machine runs while it holds items, and moves each one from the input to the output
// pile.
class FactoryRenderComponent : public EntityComponent {
public:
    FactoryRenderComponent(const TDFactoryConf& row, FactoryWork& work, WarehouseRenderComponent& inPile,
                           Vec3 outPoint);
    void InitComponent(EntityMonoBase& owner) override;
    void DoTick(float seconds) override;
private:
    void Carry(float seconds);
    void OnUpgradeInfo(UpgradeId upgrade);

    const TDFactoryConf& m_Conf;
    Ref<FactoryWork> m_work;
    Ref<WarehouseRenderComponent> m_inPile;
    Ref<FactoryMachineCtrller> m_MachineCtrller;
    Vec3 m_outPoint;
};
} // namespace game
