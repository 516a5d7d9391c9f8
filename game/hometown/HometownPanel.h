#pragma once
#include <map>
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractPanel.h"
#include "game/records/HometownData.h"
#include "game/signs/GamingPropertyItem.h"

namespace game {
// The town's stock of one kind of goods.
class HometownPropertyItem : public Component {
    COMPONENT(HometownPropertyItem, Component, m_Type, m_ImgIcon, m_TxtVal)
protected:
    void OnCreate() override;
private:
    void ShowCount();

    ItemTypeEnum m_Type{};
    Ref<engine::Image> m_ImgIcon;
    Ref<engine::Text> m_TxtVal;
};

// Shown above a lane: the gems to collect, and the progress towards the next ones.
class HometownProdItem : public Component {
    COMPONENT(HometownProdItem, Component, m_TxtProdVal, m_ImgProdFill, m_ObjMaxHint, m_BtnClick)
public:
    void SetItemInfo(int lane) { m_Index = lane; }
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    Ref<engine::Text> m_TxtProdVal;
    Ref<engine::Image> m_ImgProdFill;
    Ref<SceneObject> m_ObjMaxHint;
    Ref<engine::Button> m_BtnClick;
    int m_Index = 0;
};

// A button at a lane, which opens the dialog for its next level.
class HometownUpgradeItem : public Component {
    COMPONENT(HometownUpgradeItem, Component, m_BtnUnlock, m_BtnUpgrade, m_TxtLvl)
public:
    void SetItemInfo(int lane);
protected:
    void OnCreate() override;
private:
    void UpdateInfo();
    void OnClick() const;

    Ref<engine::Button> m_BtnUnlock, m_BtnUpgrade;
    Ref<engine::Text> m_TxtLvl;
    int m_Index = 0;
};

// The overlay of the hometown while the player is there.
class HometownPanel : public AbstractPanel {
    COMPONENT(HometownPanel, AbstractPanel, m_ItemGems, m_BtnClose, m_BtnClaim, m_ProdItem, m_UpgradeItem, m_Thanks)
public:
    bool closesOnBackKey() const override { return true; }
    BackKeyCodeResult OnBackKeyDown() override;
    Ref<SceneObject> trsFlyGem() const { return m_ItemGems->TransIcon(); }
    void AddLane(int lane, const Ref<SceneObject>& house, const Ref<SceneObject>& road);
    void ShowThanks(const Ref<SceneObject>& person);
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
    void OnFrame(float seconds) override;
private:
    SceneObject& AddOver(const Ref<SceneObject>& place, const Asset<engine::Template>& original);

    Ref<GamingPropertyItem> m_ItemGems;
    Ref<engine::Button> m_BtnClose, m_BtnClaim;
    Asset<engine::Template> m_ProdItem, m_UpgradeItem, m_Thanks;
    Ref<SceneObject> m_speechBubble; // the current one
};
} // namespace game
