#pragma once
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ids/panels/Shop.h"

namespace game {
// One kind of goods that the player got.
class ShopRewardItem : public Component {
    COMPONENT(ShopRewardItem, Component, m_ImgIcon, m_TxtCount)
public:
    void SetInfo(const Asset<engine::Sprite>& icon, std::string count); // without an icon it keeps its own
private:
    Ref<engine::Image> m_ImgIcon;
    Ref<engine::Text> m_TxtCount;
};

// Shows what the player has just got. It is in his purse already; the counters wait for his thanks.
class ShopRewardPanel : public PanelOf<Panels::ShopRewardPanel, DialogPanel> {
    COMPONENT(ShopRewardPanel, DialogPanel, m_ItemBase, m_Items)
public:
    static void Show(const std::vector<Gain>& gains); // beside what is shown already
protected:
    void OnPanelOpen(std::vector<Gain> gains) override;
    void OnClickClose() override;
private:
    Asset<engine::Template> m_ItemBase;
    Ref<SceneObject> m_Items;
};
} // namespace game
