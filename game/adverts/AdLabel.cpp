#include "game/adverts/AdLabel.h"

#include "engine/ui/Text.h"
#include "framework/data/LanguageTable.h"
#include "game/records/PackMgr.h"

namespace game {
std::string AdLabel::Marked(std::string_view text)
{
    const bool hasTicket = PackMgr::S().GetPlayerPackItemCurrent(ItemTypeEnum::AdTicket) > 0;
    return Format("({0}) {1}", hasTicket ? "ticket" : "ad", text);
}

void AdLabel::OnEnable() { object().Find<engine::Text>()->SetText(Marked(TDLanguageTable::Get(m_Key))); }
} // namespace game
