#include "game/duel/BattleRewardItem.h"

#include "framework/data/LanguageTable.h"
#include "game/signs/WorldTopUIPanel.h"

namespace game {
void BattleRewardItem::SetInfo(int count)
{
    object().SetActive(count > 0);
    m_TxtValue->Set("x{0}", count);
}

void BattleRewardItem::ShowGains(Vec3 from, int gems, int chests)
{
    constexpr float LINE = 0.4f; // one above the other
    const auto show = [from](std::string_view text, int count, float above, std::string picture) {
        if (count > 0)
            WorldTopUIPanel::ShowBattleChestExp(from + Vec3(0, above, 0), TDLanguageTable::GetFormat(text, count),
                                                std::move(picture));
    };
    show("Battle_gems", gems, LINE, "Icon_Gem");
    show("Battle_chests", chests, -LINE, "Icon_Chest_1");
}
} // namespace game
