#pragma once
#include <optional>
#include <string_view>

#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"
#include "game/records/PackData.h"

namespace game {
// What people carry, asked by worker id. Where there is no pack, nothing is in it and nothing fits.
class PackMgr : public TSingleton<PackMgr> {
public:
    PackItemData* GetPlayerPackItemData() const;
    PackItemData* GetRolePackItemData(RoleId role) const;
    std::int64_t GetPlayerPackItemCurrent(ItemTypeEnum type) const;
    std::int64_t GetRolePackItemCurrent(RoleId role, ItemTypeEnum type) const;
    bool IsPlayerPackFull() const;
    bool IsRolePackFull(RoleId role) const;
    bool IsRolePackEmpty(RoleId role) const;

    // Counters, with a sound for what comes in. They answer the real change: a purse gives no more than it holds. Each call
    // says where it comes from; that waits for a report about incomes and expenses, which nobody has asked for yet.
    std::int64_t AddPlayerItem(std::int64_t count, ItemTypeEnum type, std::string_view source);
    std::int64_t AddRolePackItem(RoleId role, std::int64_t count, ItemTypeEnum type);
    void AddWage(std::int64_t coins, std::string_view source); // what work brings: gifts are sized by it

    // Whoever sells something asks and takes here. False: the player hasn't got so much, and keeps it.
    [[nodiscard]] bool Spend(std::int64_t price, ItemTypeEnum type, std::string_view why);
    bool canPay(std::int64_t price, ItemTypeEnum type) const;

    // Single goods. Who puts one in has tested for room.
    void AddPlayerItem(UnstackableItemData item);
    void AddRolePackItem(RoleId role, UnstackableItemData item);
    std::optional<UnstackableItemData> PopPlayerItem(ItemTypeEnum type, int receiverEntity);
    std::optional<UnstackableItemData> PopPackItem(RoleId role, ItemTypeEnum type, int receiverEntity);
};
} // namespace game
