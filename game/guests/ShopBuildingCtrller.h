#pragma once
#include <vector>

#include "game/buildings/BuildingTrigger.h"
#include "game/buildings/WorkplaceCtrller.h"
#include "game/guests/CustomerCtrller.h"
#include "game/ids/Ids.h"
#include "game/signs/WorldBubble.h"

namespace game {
struct TDShopConf;
class FactoryMoneyComponent;

// A place for one customer at a counter.
class ShopInteractPointCtrller : public Component {
    COMPONENT(ShopInteractPointCtrller, Component)
public:
    bool isOccupied() const { return m_IsOccupied; }
    void SetOccupyState(bool isOccupied) { m_IsOccupied = isOccupied; }
    BuildingId owner() const { return m_OwnerBuildingId; }
    void RegisterOwner(BuildingId buildingId) { m_OwnerBuildingId = buildingId; }
private:
    BuildingId m_OwnerBuildingId{};
    bool m_IsOccupied = false;
};

// Sells what its farmers bring from the fields. Each farmer tends a different crop. Customers are served one after the
// other, piece by piece, and their coins stay beside the shop until the player collects them. Customers who have waited
// too long leave with what they have got.
class ShopBuildingCtrller : public WorkplaceCtrller {
    COMPONENT(ShopBuildingCtrller, WorkplaceCtrller, m_LstCrops, m_TrsSupplyPoint, m_MoneyTrigger, m_TransMoneyBorn,
              m_TriggerShow)
public:
    void Register(bool manualActive) override;
    void TickOnActive(float seconds) override;
    Workplace workplaceOf(int worker) const override;
    const std::vector<Ref<ShopInteractPointCtrller>>& interactPoints() const { return m_InteractPoints; }
protected:
    void OnCreate() override { m_InteractPoints = object().FindAllBelow<ShopInteractPointCtrller>(); }
    void DoOnActivate(bool preload) override;
private:
    struct Order {
        CustomerRequire wanted;
        ItemTypeEnum type{}; // the same for all pieces
        int bought = 0;
        float patience = 0; // seconds
        Ref<WorldBubble> sign;
    };

    void OnCustomerRequire(const CustomerRequire& wanted);
    bool Serve(Order& order); // one piece; false if there is none
    void ShowOrder(const Order& order) const;
    void Complete(const Order& order);
    WarehouseItemData& StockOf(ItemTypeEnum type) const;
    ItemTypeEnum bestStockedCrop() const;
    static std::int64_t PriceOf(ItemTypeEnum type);

    std::vector<ItemTypeEnum> m_LstCrops;
    Ref<SceneObject> m_TrsSupplyPoint, m_TransMoneyBorn; // parent of the unloading points; where coins appear
    Ref<BuildingTrigger> m_MoneyTrigger, m_TriggerShow;
    std::vector<Ref<ShopInteractPointCtrller>> m_InteractPoints;
    const TDShopConf* m_Conf = nullptr;
    std::vector<Order> m_LstCustomerRequire; // in order of arrival
    Ref<FactoryMoneyComponent> m_MoneyCompo;
    float m_untilServed = 0;
};
} // namespace game
