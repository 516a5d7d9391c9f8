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
        Log::w("Already Add UIData:{0}", id.text());
}

UIData* UIDataTable::Get(int uiID)
{
    const auto found = All().find(uiID);
    return found == All().end() ? nullptr : &found->second;
}

const UIData* UIDataTable::FindByShortName(std::string_view name)
{
    for (const auto& [id, data] : All())
        if (data.shortName() == name)
            return &data;
    return nullptr;
}
} // namespace game
