#include "game/records/WorldInfoMgr.h"

#include <algorithm>

#include "framework/core/EventSystem.h"
#include "framework/core/Helper.h"
#include "game/ids/Define.h"
#include "game/ids/events/Game.h"
#include "game/records/OldSettings.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/tables/ItemTables.h"

namespace game {
template SaveDocument& DataClassHandler<WorldData>::document();

WorldInfoMgr::WorldInfoMgr()
{
    Load();
    OldSettings::MigrateToWorldSave();
    if (data().newVersion < WorldData::VERSION) { // these saves belong to a different map layout
        ResetAsNew();
        data().playerPos = "44,0,-10";
    }
    data().Migrate();
    int& map = data().mapData.mapIndex;
    map = std::clamp(map, 0, Define::MAP_LEVL_MAX); // the save may come from a newer version with more islands
    TDItemConfTable::SetMap(map);
    ResetDailyData(); // not in OnDataLoadFinish, where a throwing listener could cost the save file
    EnableAutoSave();
}

void WorldInfoMgr::ResetDailyData()
{
    if (!BeginsNewDay(data().strFirstStartTime, data().passDay))
        return;
    data().taskData.BeginDay();
    Send(Events::OnNewDay);
}

void WorldInfoMgr::UpdatePlayerPos(Vec3 position)
{
    data().playerPos = Format("{0:0.0},{1:0.0},{2:0.0}", position.x, position.y, position.z);
}

// The saved position on this map, or the map's origin on the first visit.
Vec3 WorldInfoMgr::playerPos()
{
    const Vec3 saved = Helper::String2Vector3(data().playerPos);
    return {saved.x, 0, saved.z};
}

void WorldInfoMgr::GoToNextMap()
{
    if (!data().mapData.NextLevel())
        return;
    data().CleanCurrentWorldData();
    TDItemConfTable::SetMap(data().mapData.mapIndex);
}
} // namespace game
