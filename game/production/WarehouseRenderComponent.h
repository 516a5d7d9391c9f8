#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Spawn.h"
#include "game/entities/EntityComponent.h"
#include "game/records/WarehouseData.h"

namespace game {
// Where the pieces of a pile lie, in their building.
struct PileLayout {
    std::function<Vec3(int i)> placeOf;
    float yaw = 0;
};

// Shows what a building holds of one type as a pile: model i is item i, and an item without a model leaves its place
// empty. Who brings or takes an item only changes the record, and the models fly.
class WarehouseRenderComponent : public EntityComponent {
public:
    WarehouseRenderComponent(WarehouseItemData& stock, PileLayout layout) : m_Data(stock), m_layout(std::move(layout))
    {}
    void InitComponent(EntityMonoBase& owner) override;
    void DoStart() override { FollowStock(-1); }
    void DoClean() override;

    engine::Spawned TakeTop(); // for who uses it up; the record loses its item right after that
private:
    void FollowStock(int taker); // -1: nobody
    void OnObj2Entity(const Ref<SceneObject>& model, const UnstackableItemData& item);
    void OnWarehouseDataUpdated(const std::optional<UnstackableItemData>& item, std::optional<bool> isAdded,
                                std::optional<int> taker);

    Ref<WarehouseItemData> m_Data;
    PileLayout m_layout;
    std::vector<engine::Spawned> m_LstObjs;
};
} // namespace game
