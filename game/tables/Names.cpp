#include "game/tables/Names.h"

#include "engine/base/Format.h"
#include "framework/data/LanguageTable.h"

namespace game {
const std::string& NameOf(BuildingId building)
{
    return TDLanguageTable::Get(engine::Format("Building_{0}", building));
}

const std::string& NameOfMap(int map) { return TDLanguageTable::Get(engine::Format("Map_name{0}", map + 1)); }
std::string PictureOfMap(int map) { return engine::Format("map_{0}", map + 1); }
} // namespace game
