#include "game/duel/BattleRewardItem.h"

#include "framework/core/RandomHelper.h"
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
    const auto show = [from](std::string_view text, int count, float side, std::string picture) {
        if (count > 0)
            WorldTopUIPanel::ShowBattleChestExp(from + Vec3(side * RandomHelper::Range(0.3f, 0.7f), 0, 0),
                                                TDLanguageTable::GetFormat(text, count), std::move(picture));
    };
    show("Battle_gems", gems, -1, "Icon_Gem");
    show("Battle_chests", chests, 1, "Icon_Chest_1");
}
} // namespace game
