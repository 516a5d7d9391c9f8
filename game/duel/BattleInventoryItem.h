#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// The slot for one part of the equipment: locked, empty or in use.
class BattleInventoryItem : public Component {
    COMPONENT(BattleInventoryItem, Component, m_ImgEquipFrame, m_ImgEquipIcon, m_ImgLock, m_TxtLvl, m_BtnClick)
public:
    void SetInfo(int part, bool isUnlocked);
    Signal<>& onClick() { return m_BtnClick->onClick; }

    static Asset<engine::Sprite> SpriteOf(int part, int quality); // quality 0: an empty slot
    static Asset<engine::Sprite> FrameOf(int quality);
private:
    Ref<engine::Image> m_ImgEquipFrame, m_ImgEquipIcon, m_ImgLock;
    Ref<engine::Text> m_TxtLvl;
    Ref<engine::Button> m_BtnClick;
};
} // namespace game
