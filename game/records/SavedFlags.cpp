#include "game/records/SavedFlags.h"

#include <algorithm>

#include "game/records/PlayerInfoMgr.h"

namespace game {
static std::string TextOf(SavedFlag mark, std::string_view of)
{
    return std::string(engine::EnumName(mark)) + (of.empty() ? "" : " ") + std::string(of);
}

bool SavedFlags::Has(SavedFlag mark, std::string_view of)
{
    return std::ranges::count(PlayerInfoMgr::data().marks, TextOf(mark, of)) > 0;
}

bool SavedFlags::Set(SavedFlag mark, std::string_view of)
{
    if (Has(mark, of))
        return false;
    PlayerInfoMgr::data().marks.push_back(TextOf(mark, of));
    return true;
}

bool SavedFlags::Has(SavedFlag mark, BuildingId of) { return Has(mark, std::to_string(int(of))); }
bool SavedFlags::Set(SavedFlag mark, BuildingId of) { return Set(mark, std::to_string(int(of))); }
} // namespace game
