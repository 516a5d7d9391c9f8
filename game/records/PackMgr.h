#pragma once
#include <optional>
#include <string_view>

#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"
#include "game/records/PackData.h"

namespace game {
// Access to characters' packs by role id. A missing pack counts as both empty and full.
class PackMgr : public TSingleton<PackMgr> {
public:
    PackItemData* GetPlayerPackItemData() const;
    PackItemData* GetRolePackItemData(RoleId role) const;
    std::int64_t GetPlayerPackItemCurrent(ItemTypeEnum type) const;
    std::int64_t GetRolePackItemCurrent(RoleId role, ItemTypeEnum type) const;
    bool IsPlayerPackFull() const;
    bool IsRolePackFull(RoleId role) const;
    bool IsRolePackEmpty(RoleId role) const;

    // For counters; the player's additions play a sound. They return the actual change: never more is taken than there
    // is. The source is for a future report on income and expenses, and unused so far.
    std::int64_t AddPlayerItem(std::int64_t count, ItemTypeEnum type, std::string_view source);
    std::int64_t AddRolePackItem(RoleId role, std::int64_t count, ItemTypeEnum type);
    void AddWage(std::int64_t coins, std::string_view source); // income from work

    // Takes the price if the player can afford it. Returns false otherwise, and takes nothing.
    [[nodiscard]] bool Spend(std::int64_t price, ItemTypeEnum type, std::string_view why);
    bool canPay(std::int64_t price, ItemTypeEnum type) const;

    // For single goods. The caller has checked for room.
    void AddPlayerItem(UnstackableItemData item);
    void AddRolePackItem(RoleId role, UnstackableItemData item);
    std::optional<UnstackableItemData> PopPlayerItem(ItemTypeEnum type, int receiverEntity);
    std::optional<UnstackableItemData> PopPackItem(RoleId role, ItemTypeEnum type, int receiverEntity);
};
} // namespace game
