#pragma once
#include <vector>

#include "game/buildings/BuildingTrigger.h"
#include "game/buildings/ForestAreaCtrller.h"
#include "game/buildings/WorkplaceCtrller.h"

namespace game {
struct TDStoreConf;

// Stores the yield of a forest or quarry. Players who stand still at its entrance hand over what they carry. At its
// exit, they take as much as they can carry.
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
    std::vector<Ref<ForestAreaCtrller>> m_FocusForests; // forests and quarries of its workers
    Maybe<SceneObject> m_TransOreDoor;                  // blocks the way until the store is open
    Maybe<BuildingCtrller> m_NextKeyBuilding;           // the first building to need its goods
    const TDStoreConf* m_Conf = nullptr;
    Ref<WarehouseItemData> m_Stock;
    bool m_RoleIn = false; // the player is close enough to see its signs
};
} // namespace game
