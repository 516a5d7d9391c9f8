#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Spawn.h"
#include "game/entities/EntityComponent.h"
#include "game/records/WarehouseData.h"

namespace game {
// Positions of the items in a pile, relative to the building.
struct PileLayout {
    std::function<Vec3(int i)> placeOf;
    float yaw = 0;
};

// Shows a building's stock of one item type as a pile. Model i represents item i; an item without a model leaves a gap.
// Callers only change the record, and the models follow.
class WarehouseRenderComponent : public EntityComponent {
public:
    WarehouseRenderComponent(WarehouseItemData& stock, PileLayout layout) : m_Data(stock), m_layout(std::move(layout))
    {}
    void InitComponent(EntityMonoBase& owner) override;
    void DoStart() override { SyncModels(-1); }
    void DoClean() override;

    engine::Spawned TakeTop(); // for callers that use up the item and then remove it from the record
private:
    void SyncModels(int taker); // entity that receives the items, or -1
    void OnObj2Entity(const Ref<SceneObject>& model, const UnstackableItemData& item);
    void OnWarehouseDataUpdated(const std::optional<UnstackableItemData>& item, std::optional<bool> isAdded,
                                std::optional<int> taker);

    Ref<WarehouseItemData> m_Data;
    PileLayout m_layout;
    std::vector<engine::Spawned> m_LstObjs;
};
} // namespace game
