#include "game/records/PackMgr.h"

#include "framework/data/AudioMgr.h"
#include "game/ids/AudioID.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"

namespace game {
PackItemData* PackMgr::GetPlayerPackItemData() const { return GetRolePackItemData(RoleId::PLAYER); }

PackItemData* PackMgr::GetRolePackItemData(RoleId role) const
{
    return WorldInfoMgr::data().packData.GetPackDataByIndex(role);
}

std::int64_t PackMgr::GetPlayerPackItemCurrent(ItemTypeEnum type) const
{
    return GetRolePackItemCurrent(RoleId::PLAYER, type);
}

std::int64_t PackMgr::GetRolePackItemCurrent(RoleId role, ItemTypeEnum type) const
{
    const PackItemData* const pack = GetRolePackItemData(role);
    return pack ? pack->GetItemCurrent(type) : 0;
}

bool PackMgr::IsPlayerPackFull() const { return IsRolePackFull(RoleId::PLAYER); }

bool PackMgr::IsRolePackFull(RoleId role) const
{
    const PackItemData* const pack = GetRolePackItemData(role);
    return !pack || pack->IsPackFull();
}

bool PackMgr::IsRolePackEmpty(RoleId role) const
{
    const PackItemData* const pack = GetRolePackItemData(role);
    return !pack || pack->IsPackEmpty();
}

// The totals count the requested amount, as the statistics expect, not the applied one.
std::int64_t PackMgr::AddPlayerItem(std::int64_t count, ItemTypeEnum type, std::string_view /*source*/)
{
    if (count == 0)
        return 0;
    if (count > 0 && type == ItemTypeEnum::Gem)
        AudioMgr::S().PlaySound(AudioID::AUDIO_GETGEM);
    if (count > 0 && type == ItemTypeEnum::Coin) {
        AudioMgr::S().PlaySound(AudioID::AUDIO_MONEY);
        PlayerInfoMgr::data().guideData.RecordPlayerCoin(count);
    }
    WorldInfoMgr::data().packData.AddTotalValue(type, count);
    return AddRolePackItem(RoleId::PLAYER, count, type);
}

void PackMgr::AddWage(std::int64_t coins, std::string_view source)
{
    WorldInfoMgr::data().packData.AddWage(coins);
    AddPlayerItem(coins, ItemTypeEnum::Coin, source);
}

bool PackMgr::canPay(std::int64_t price, ItemTypeEnum type) const
{
    return price >= 0 && GetPlayerPackItemCurrent(type) >= price;
}

bool PackMgr::Spend(std::int64_t price, ItemTypeEnum type, std::string_view why)
{
    if (!canPay(price, type))
        return false;
    AddPlayerItem(-price, type, why);
    return true;
}

std::int64_t PackMgr::AddRolePackItem(RoleId role, std::int64_t count, ItemTypeEnum type)
{
    PackItemData* const pack = GetRolePackItemData(role);
    return pack && count != 0 ? pack->UpdateStackableItemNum(count, type) : 0;
}

void PackMgr::AddPlayerItem(UnstackableItemData item) { AddRolePackItem(RoleId::PLAYER, item); }

void PackMgr::AddRolePackItem(RoleId role, UnstackableItemData item)
{
    if (PackItemData* const pack = GetRolePackItemData(role))
        pack->AddUnstackItem(item);
}

std::optional<UnstackableItemData> PackMgr::PopPlayerItem(ItemTypeEnum type, int receiverEntity)
{
    return PopPackItem(RoleId::PLAYER, type, receiverEntity);
}

std::optional<UnstackableItemData> PackMgr::PopPackItem(RoleId role, ItemTypeEnum type, int receiverEntity)
{
    PackItemData* const pack = GetRolePackItemData(role);
    return pack ? pack->PopUnstackItem(type, receiverEntity) : std::nullopt;
}
} // namespace game
