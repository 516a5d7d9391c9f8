#include "game/goals/LineGroup.h"

#include "framework/data/LanguageTable.h"
#include "game/tables/ItemTables.h"

namespace game {
void LineGroup::SetLine(int line)
{
    m_TxtTitle->SetText(TDLanguageTable::Get(Format("Manager_line{0}", line)));
    const auto buildings = TDManagerConfTable::GetConfDictByLineId(line);
    for (std::size_t i = 0; i < buildings.size(); ++i) {
        if (i == m_items.size())
            m_items.emplace_back(Instantiate(m_ItemBase, m_TrsGroupRoot));
        Fill(*m_items[i], *buildings[i], i + 1 < buildings.size() ? buildings[i + 1] : nullptr);
    }
}
} // namespace game
