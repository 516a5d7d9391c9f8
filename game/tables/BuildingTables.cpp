#include "game/tables/BuildingTables.h"

#include "framework/core/Helper.h"
#include "framework/core/RandomHelper.h"

namespace game {
std::string TDRoleWorkerConf::GetRandomModel() const
{
    const std::vector<std::string> names = Helper::String2ListString(models, '|');
    return names.empty() ? "" : PickOne(names);
}
} // namespace game
