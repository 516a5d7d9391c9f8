#include "game/tables/Names.h"

#include "engine/base/Format.h"
#include "framework/data/LanguageTable.h"

namespace game {
const std::string& NameOf(BuildingId building)
{
    return TDLanguageTable::Get(engine::Format("Building_{0}", building));
}

const std::string& NameOfHouse(int lane, int level)
{
    return TDLanguageTable::Get(engine::Format("Home_house{0}_{1}", lane + 1, level));
}

const std::string& NameOfMap(int map) { return TDLanguageTable::Get(engine::Format("Map_name{0}", map + 1)); }
std::string PictureOfMap(int map) { return engine::Format("map_{0}", map + 1); }

std::string TemplateOfMap(int map) { return map > 0 ? engine::Format("DemoWorld_{0}", map + 1) : "DemoWorld_Circle"; }
} // namespace game
