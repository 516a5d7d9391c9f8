#include "game/records/PackMgr.h"

#include "framework/data/AudioMgr.h"
#include "game/ids/AudioID.h"
#include "game/ids/Define.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"

namespace game {
PackItemData* PackMgr::GetPlayerPackItemData() const { return GetRolePackItemData(Define::PLAYER_ROLE_ID); }

PackItemData* PackMgr::GetRolePackItemData(int role) const
{
    return WorldInfoMgr::data().packData.GetPackDataByIndex(role);
}

std::int64_t PackMgr::GetPlayerPackItemCurrent(ItemTypeEnum type) const
{
    return GetRolePackItemCurrent(Define::PLAYER_ROLE_ID, type);
}

std::int64_t PackMgr::GetRolePackItemCurrent(int role, ItemTypeEnum type) const
{
    const PackItemData* const pack = GetRolePackItemData(role);
    return pack ? pack->GetItemCurrent(type) : 0;
}

bool PackMgr::IsPlayerPackFull() const { return IsRolePackFull(Define::PLAYER_ROLE_ID); }

bool PackMgr::IsRolePackFull(int role) const
{
    const PackItemData* const pack = GetRolePackItemData(role);
    return !pack || pack->IsPackFull();
}

bool PackMgr::IsRolePackEmpty(int role) const
{
    const PackItemData* const pack = GetRolePackItemData(role);
    return !pack || pack->IsPackEmpty();
}

// The totals count what was asked for, as statistics want it.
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
    return AddRolePackItem(Define::PLAYER_ROLE_ID, count, type);
}

std::int64_t PackMgr::AddRolePackItem(int role, std::int64_t count, ItemTypeEnum type)
{
    PackItemData* const pack = GetRolePackItemData(role);
    return pack && count != 0 ? pack->UpdateStackableItemNum(count, type) : 0;
}

void PackMgr::AddPlayerItem(UnstackableItemData item) { AddRolePackItem(Define::PLAYER_ROLE_ID, item); }

void PackMgr::AddRolePackItem(int role, UnstackableItemData item)
{
    if (PackItemData* const pack = GetRolePackItemData(role))
        pack->AddUnstackItem(item);
}

std::optional<UnstackableItemData> PackMgr::PopPlayerItem(ItemTypeEnum type, int receiverEntity)
{
    return PopPackItem(Define::PLAYER_ROLE_ID, type, receiverEntity);
}

std::optional<UnstackableItemData> PackMgr::PopPackItem(int role, ItemTypeEnum type, int receiverEntity)
{
    PackItemData* const pack = GetRolePackItemData(role);
    return pack ? pack->PopUnstackItem(type, receiverEntity) : std::nullopt;
}
} // namespace game
