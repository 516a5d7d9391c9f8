#include "game/records/Marks.h"

#include <algorithm>

#include "game/records/PlayerInfoMgr.h"

namespace game {
static std::string TextOf(Mark mark, std::string_view of)
{
    return std::string(engine::EnumName(mark)) + (of.empty() ? "" : " ") + std::string(of);
}

bool Marks::Has(Mark mark, std::string_view of)
{
    return std::ranges::count(PlayerInfoMgr::data().marks, TextOf(mark, of)) > 0;
}

bool Marks::Set(Mark mark, std::string_view of)
{
    if (Has(mark, of))
        return false;
    PlayerInfoMgr::data().marks.push_back(TextOf(mark, of));
    return true;
}

bool Marks::Has(Mark mark, BuildingId of) { return Has(mark, std::to_string(int(of))); }
bool Marks::Set(Mark mark, BuildingId of) { return Set(mark, std::to_string(int(of))); }
} // namespace game
