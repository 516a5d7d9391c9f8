#include "game/records/WorldInfoMgr.h"

#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Helper.h"
#include "game/ids/Define.h"
#include "game/ids/EventID.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/tables/ItemTables.h"

namespace game {
using engine::Settings;

WorldInfoMgr::WorldInfoMgr()
{
    Load();
    if (data().newVersion < WorldData::VERSION) { // its map was another one
        ResetAsNew();
        Settings::Set(Define::PLAYER_POS_SAVE_KEY, "44,0,-10");
    }
    TDItemConfTable::SetMap(data().mapData.mapIndex);
    ResetDailyData(); // here, so that no listener's fault can cost the document
    EnableAutoSave();
}

void WorldInfoMgr::ResetDailyData()
{
    if (!BeginsNewDay(data().strFirstStartTime, data().passDay))
        return;
    data().taskData = {};
    Send(EventID::OnNewDay);
}

void WorldInfoMgr::UpdatePlayerPos(Vec3 position)
{
    Settings::Set(Define::PLAYER_POS_SAVE_KEY, Format("{0:0.0},{1:0.0},{2:0.0}", position.x, position.y, position.z));
}

constexpr std::string_view BEGIN = "22,0,-3"; // where everybody enters a map

Vec3 WorldInfoMgr::playerPos()
{
    const Vec3 saved = Helper::String2Vector3(Settings::Text(Define::PLAYER_POS_SAVE_KEY, BEGIN));
    return {saved.x, 0, saved.z};
}

void WorldInfoMgr::GoToNextMap()
{
    if (!data().mapData.NextLevel())
        return;
    data().CleanCurrentWorldData();
    TDItemConfTable::SetMap(data().mapData.mapIndex);
    Settings::Set(Define::PLAYER_POS_SAVE_KEY, BEGIN);
}
} // namespace game
