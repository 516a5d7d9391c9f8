#pragma once
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ids/panels/Shop.h"

namespace game {
// A card for one type of received items.
class ShopRewardItem : public Component {
    COMPONENT(ShopRewardItem, Component, m_ImgIcon, m_TxtCount)
public:
    void SetInfo(const Asset<engine::Sprite>& icon, std::string count); // null keeps the template's icon
private:
    Ref<engine::Image> m_ImgIcon;
    Ref<engine::Text> m_TxtCount;
};

// Shows what the player has just received. The items are already in the pack.
class ShopRewardPanel : public PanelOf<Panels::ShopRewardPanel, DialogPanel> {
    COMPONENT(ShopRewardPanel, DialogPanel, m_ItemBase, m_Items)
public:
    static void Show(const std::vector<Gain>& gains); // adds to the cards already shown
protected:
    void OnPanelOpen(std::vector<Gain> gains) override;
private:
    Asset<engine::Template> m_ItemBase;
    Ref<SceneObject> m_Items;
};
} // namespace game
