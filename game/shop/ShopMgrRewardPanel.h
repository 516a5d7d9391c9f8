#pragma once
#include <map>
#include <vector>

#include "engine/ui/RectTransform.h"
#include "game/ids/Ids.h"
#include "game/ids/panels/Shop.h"
#include "game/shop/ShopRewardPanel.h"

namespace game {
class ManagerInfoRecorder;

// Card of a drawn manager. The new tickets fill the progress bar to the next level.
class ShopMgrRewardItem : public Component {
    COMPONENT(ShopMgrRewardItem, Component, m_ImgIcon, m_ObjTagNew, m_ImgFill, m_TxtCount, m_TxtName)
public:
    void SetInfo(const ManagerInfoRecorder& manager, int tickets, bool isNew);
    void Show(float delay);
    void Finish();
private:
    Ref<engine::Image> m_ImgIcon, m_ImgFill;
    Ref<SceneObject> m_ObjTagNew;
    Ref<engine::Text> m_TxtCount, m_TxtName;
    float m_progress = 0;
};

// Shows a boat from which the drawn managers appear one by one. The first tap skips the animation, the next one closes
// the panel.
class ShopMgrRewardPanel : public PanelOf<Panels::ShopMgrRewardPanel, DialogPanel> {
    COMPONENT(ShopMgrRewardPanel, DialogPanel, m_ImgBox1, m_ImgBox2, m_TrsRoot, m_MgrItemBase, m_MoneyItemBase)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnPanelOpen(ManagerDraw draw) override;
    void OnPanelShowComplete() override;
    void OnPanelHideComplete() override;
    void OnClickClose() override;
private:
    void Disembark();
    void ShowItems();
    void FlyOut();
    void SetSail(float delay);

    Ref<engine::Image> m_ImgBox1, m_ImgBox2; // the boat before and after the managers disembark
    Ref<SceneObject> m_TrsRoot;
    Asset<engine::Template> m_MgrItemBase, m_MoneyItemBase;
    ManagerDraw m_draw;
    std::vector<Ref<engine::RectTransform>> m_Items;
    bool m_Complete = false;
};
} // namespace game
