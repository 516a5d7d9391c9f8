#pragma once
#include <vector>

#include "game/buildings/BuildingTrigger.h"
#include "game/buildings/ForestAreaCtrller.h"
#include "game/buildings/WorkplaceCtrller.h"

namespace game {
struct TDStoreConf;

// Holds what comes from a forest or a quarry. Who stands still in its entrance hands over what is on his back, and who
// stands still in its exit takes as much as he can carry.
class RawItemWarehouseCtrller : public WorkplaceCtrller {
    COMPONENT(RawItemWarehouseCtrller, WorkplaceCtrller, m_PropType, m_TrsPointIn, m_TrsPointOut, m_TriggerShow,
              m_TriggerEnter, m_TriggerExit, m_FocusForests, m_TransOreDoor, m_NextKeyBuilding)
public:
    void Register(bool manualActive) override;
    Workplace workplaceOf(int worker) const override;
    ItemTypeEnum PropType() const { return m_PropType; }
protected:
    void DoOnActivate(bool preload) override;
    void DoOnUnlock() override;
private:
    void ShowCapacity() const;
    void EnterShow();
    void ShowUpgrade() const;
    void ExitShow();
    void TakeFromPlayer();
    void GiveToPlayer();
    void OnUpgradeInfo(UpgradeId upgrade);

    ItemTypeEnum m_PropType{};
    Ref<SceneObject> m_TrsPointIn, m_TrsPointOut; // where its workers line up
    Ref<BuildingTrigger> m_TriggerShow, m_TriggerEnter, m_TriggerExit;
    std::vector<Ref<ForestAreaCtrller>> m_FocusForests; // where its workers fell
    Maybe<SceneObject> m_TransOreDoor;                  // bars the way until it is open
    Maybe<BuildingCtrller> m_NextKeyBuilding;           // who needs its goods first
    const TDStoreConf* m_Conf = nullptr;
    Ref<WarehouseItemData> m_Stock;
    bool m_RoleIn = false; // the player sees its signs
};
} // namespace game
