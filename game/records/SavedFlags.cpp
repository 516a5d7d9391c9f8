#include "game/records/SavedFlags.h"

#include <algorithm>

#include "game/records/PlayerInfoMgr.h"

namespace game {
static std::string TextOf(SavedFlag flag, std::string_view subject)
{
    return std::string(engine::EnumName(flag)) + (subject.empty() ? "" : " ") + std::string(subject);
}

bool SavedFlags::Has(SavedFlag flag, std::string_view subject)
{
    return std::ranges::count(PlayerInfoMgr::data().marks, TextOf(flag, subject)) > 0;
}

bool SavedFlags::Set(SavedFlag flag, std::string_view subject)
{
    if (Has(flag, subject))
        return false;
    PlayerInfoMgr::data().marks.push_back(TextOf(flag, subject));
    return true;
}

bool SavedFlags::Has(SavedFlag flag, BuildingId subject) { return Has(flag, std::to_string(int(subject))); }
bool SavedFlags::Set(SavedFlag flag, BuildingId subject) { return Set(flag, std::to_string(int(subject))); }
} // namespace game
