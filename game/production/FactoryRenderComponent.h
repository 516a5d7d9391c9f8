#pragma once
#include "game/entities/EntityComponent.h"
#include "game/records/WarehouseData.h"

namespace game {
struct TDFactoryConf;
class FactoryBuildingCtrller;
class FactoryMachineCtrller;
class WarehouseRenderComponent;

// The factory's work. Every half second it looks whether there is something to work on and room for the product; a new
// piece goes into the machine after half the time that one takes.
class FactoryRenderComponent : public EntityComponent {
public:
    FactoryRenderComponent(const TDFactoryConf& row, WarehouseItemData& in, WarehouseItemData& out,
                           WarehouseRenderComponent& inPile, Vec3 outPoint);
    void InitComponent(EntityMonoBase& owner) override;
    void DoTick(float seconds) override;
private:
    bool mayStart() const;
    float cycleSeconds() const;
    void CheckMachineLine();
    void Finish(int variant);
    void OnUpgradeInfo(const Args& args);

    const TDFactoryConf& m_Conf;
    Ref<WarehouseItemData> m_In, m_Out;
    Ref<WarehouseRenderComponent> m_inPile;
    Ref<FactoryBuildingCtrller> m_factory;
    Ref<FactoryMachineCtrller> m_MachineCtrller;
    Vec3 m_outPoint;
    float m_CheckTimer = 0.5f, m_StopTimer = 0; // seconds left
};
} // namespace game
