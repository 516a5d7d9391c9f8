#include "game/duel/BattleInventoryItem.h"

#include <cctype>

#include "game/records/BattleInfoMgr.h"

namespace game {
Asset<engine::Sprite> BattleInventoryItem::SpriteOf(int part, int quality)
{
    std::string name(engine::EnumName(BattleEquipmentType(part)));
    name[0] = char(std::tolower(name[0]));
    return engine::Assets::Load<engine::Sprite>(quality == 0 ? "equipslot_" + name
                                                             : Format("equip_{0}_00{1}", name, quality));
}

Asset<engine::Sprite> BattleInventoryItem::FrameOf(int quality)
{
    return engine::Assets::Load<engine::Sprite>(quality == 0 ? "ui_inset" : Format("equipSlotFrame_{0}", quality));
}

void BattleInventoryItem::SetInfo(int part, bool isUnlocked)
{
    const BattleEquipmentInfoRecorder* const worn = BattleInfoMgr::data().equipmentData.GetPartEquipment(part);
    const int quality = worn ? worn->qualityLvl : 0;
    m_ImgEquipFrame->SetSprite(FrameOf(quality));
    m_ImgEquipFrame->SetColor(engine::ColorNamed(worn ? "white" : isUnlocked ? "hole" : "#d9c6a3"));
    m_ImgEquipIcon->SetSprite(SpriteOf(part, quality));
    m_ImgLock->object().SetActive(!worn && !isUnlocked);
    m_TxtLvl->SetText(worn ? Format("Lv.{0}", worn->lvl) : "");
}
} // namespace game
