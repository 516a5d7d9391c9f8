#include "game/records/OldSettings.h"

#include <algorithm>
#include <charconv>

#include "engine/platform/Settings.h"
#include "framework/data/DataRecord.h"
#include "game/ids/Define.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/SavedFlags.h"
#include "game/records/WorldInfoMgr.h"

namespace game {
using engine::Settings;

namespace {
constexpr std::string_view LESSONS = "DataRecord", FINISHED = "guide_", LAST_STEP = "guidekey_";

struct OldFlag {
    std::string_view key; // prefix; the rest of the key identifies the flag's subject
    SavedFlag flag;
};
constexpr OldFlag FLAGS[] = {
    {"StartGuideMission", SavedFlag::SignedIn},
    {"LevelGuide", SavedFlag::LevelGift},
    {"GuideCoinBox", SavedFlag::CoinBox},
    {"FirstBigMoney", SavedFlag::BigMoney},
    {"key_has_show_mappanel", SavedFlag::MapPanel},
    {"key_has_show_statspanel", SavedFlag::StatsPanel},
    {Define::KEY_SHOW_HOMETOWN, SavedFlag::TownDoor},
    {Define::KEY_SHOW_BATTLE_ENTRANCE, SavedFlag::DuelDoor},
    {Define::KEY_SHOW_BATTLE_START, SavedFlag::DuelStart},
    {"unlockboat", SavedFlag::Quay},
    {"key_mgr_has_looked", SavedFlag::Manager},
    {"guide_warehouse", SavedFlag::HandedOver},
};

bool isNumber(std::string_view text)
{
    return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

bool TakeFlag(const std::string& key)
{
    if (isNumber(key)) { // a building id
        SavedFlags::Set(SavedFlag::BuildingPad, key);
        return true;
    }
    const auto old = std::ranges::find_if(FLAGS, [&key](const OldFlag& flag) { return key.starts_with(flag.key); });
    if (old == std::end(FLAGS))
        return false;
    if (Settings::Int(key) != 0)
        SavedFlags::Set(old->flag, std::string_view(key).substr(old->key.size()));
    return true;
}

bool TakeGuide(const std::string& key)
{
    GuideData& guides = PlayerInfoMgr::data().guideData;
    if (key == "guide_arrow")
        guides.arrowPlace = Settings::Int(key);
    else if (key == "GuideBuildingId")
        guides.handBuilding = BuildingId(Settings::Int(key));
    else if (key == "GuideUpgradeId")
        guides.handUpgrade = UpgradeId(Settings::Int(key));
    else
        return false;
    return true;
}

bool TakeLessons(const std::string& key)
{
    if (key != LESSONS)
        return false;
    for (int guide = 1; guide <= Define::KEY_GUIDE_INDEX; ++guide) {
        LessonRecord& lesson = PlayerInfoMgr::data().guideData.Lesson(guide);
        lesson.isFinished |= DataRecord::S().GetBool(Format("{0}{1}", FINISHED, guide));
        lesson.lastStep = std::max(lesson.lastStep, DataRecord::S().GetInt(Format("{0}{1}", LAST_STEP, guide)));
    }
    return true;
}
} // namespace

// The settings are deleted only after the save file has been written.
void OldSettings::MigrateToPlayerSave()
{
    std::vector<std::string> taken = Settings::Keys();
    std::erase_if(taken, [](const std::string& key) { return !TakeFlag(key) && !TakeGuide(key) && !TakeLessons(key); });
    if (taken.empty())
        return;
    PlayerInfoMgr::Save();
    if (PlayerInfoMgr::document().Finish())
        std::ranges::for_each(taken, &Settings::Delete);
}

void OldSettings::MigrateToWorldSave()
{
    if (!Settings::Has(Define::PLAYER_POS_SAVE_KEY))
        return;
    WorldInfoMgr::data().playerPos = Settings::Text(Define::PLAYER_POS_SAVE_KEY);
    Settings::Delete(Define::PLAYER_POS_SAVE_KEY);
}
} // namespace game
