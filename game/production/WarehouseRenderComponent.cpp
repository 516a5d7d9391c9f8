#include "game/production/WarehouseRenderComponent.h"

#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "game/entities/EntityMonoBase.h"
#include "game/ids/Define.h"
#include "game/ids/events/Stores.h"
#include "game/tables/ItemTables.h"

namespace game {
using engine::Spawned;

void WarehouseRenderComponent::InitComponent(EntityMonoBase& owner)
{
    EntityComponent::InitComponent(owner);
    Listen(Events::OnObj2Entity.For(ownerId()), this, &WarehouseRenderComponent::OnObj2Entity);
    Listen(Events::OnWarehouseDataUpdated.For(m_Data->buildId), this,
           &WarehouseRenderComponent::OnWarehouseDataUpdated);
}

void WarehouseRenderComponent::DoClean()
{
    EntityComponent::DoClean();
    m_LstObjs.clear();
}

// Animates an item from a pack, just before it is added to the record.
void WarehouseRenderComponent::OnObj2Entity(const Ref<SceneObject>& model, const UnstackableItemData& item)
{
    if (!m_Owner || !model || item.propType != m_Data->type)
        return;
    model->SetParent(m_Owner->object());
    engine::RotateTo(model, {0, m_layout.yaw, 0}, 0.3f);
    engine::JumpLocalTo(model, m_layout.placeOf(int(m_LstObjs.size())), 2, 0.3f).ThenDespawn();
}

void WarehouseRenderComponent::OnWarehouseDataUpdated(const std::optional<UnstackableItemData>& item,
                                                      std::optional<bool>, std::optional<int> taker)
{
    if (m_Owner && m_Data && item)
        SyncModels(taker.value_or(-1));
}

void WarehouseRenderComponent::SyncModels(int taker)
{
    for (int i = int(m_LstObjs.size()); i < m_Data->count(); ++i) {
        Spawned model = engine::Spawn(TDItemConfTable::GetItemModel(m_Data->type), m_Owner->object());
        if (model) {
            model->SetLocalPosition(m_layout.placeOf(i));
            model->SetLocalAngles({0, m_layout.yaw, 0});
            model->SetLocalScale(0);
            engine::ScaleTo(model.get(), 1 / Define::WORLD_SCALE, 0.3f).With(engine::Ease::InQuint);
        }
        m_LstObjs.push_back(std::move(model));
    }
    while (int(m_LstObjs.size()) > m_Data->count()) {
        Spawned model = TakeTop();
        if (taker >= 0)
            Send(Events::OnWarehouseObj2Entity, taker, model.Release());
    }
}

Spawned WarehouseRenderComponent::TakeTop()
{
    if (m_LstObjs.empty())
        return {};
    Spawned model = std::move(m_LstObjs.back());
    m_LstObjs.pop_back();
    return model;
}
} // namespace game
