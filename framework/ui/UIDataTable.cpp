#include "framework/ui/UIDataTable.h"

#include <map>

#include "framework/core/Log.h"

namespace game {
static std::map<int, UIData>& All()
{
    static auto& all = *new std::map<int, UIData>;
    return all;
}

void UIDataTable::AddPanelData(Key id, std::string name, bool isSingleton, int cacheCount)
{
    if (!All().try_emplace(id.value, UIData{id.value, std::move(name), isSingleton, cacheCount}).second)
        Log::w("Already Add UIData:{0}", id.value);
}

UIData* UIDataTable::Get(int uiID)
{
    const auto found = All().find(uiID);
    return found == All().end() ? nullptr : &found->second;
}

int UIDataTable::PanelName2UIID(std::string_view shortName)
{
    for (const auto& [id, data] : All())
        if (data.shortName() == shortName)
            return id;
    return -1;
}
} // namespace game
