#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractPanel.h"
#include "game/ids/Ids.h"
#include "game/ids/panels/Guide.h"
#include "game/tutorial/GuideHighlightMask.h"

namespace game {
// Shows what a character says. The player answers with a button, or with a tap anywhere if there is only one button.
// Also shows tips without a character.
class GuideTalkPanel : public PanelOf<Panels::GuideTalkPanel, AbstractPanel>, public engine::PointerHandler {
    COMPONENT(GuideTalkPanel, AbstractPanel, m_TranTalk, m_GoTips, m_ImgIcon, m_TxtTitle, m_TxtTipsTitle, m_TxtTalk,
              m_TxtTalk1, m_BtnOK, m_BtnFunction, m_BtnCancel, m_Mask)
public:
    void OnPointerClick() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(std::string key, int type, int title, float height) override;
private:
    void OnClickClose();

    Ref<engine::RectTransform> m_TranTalk, m_GoTips;
    Ref<engine::Image> m_ImgIcon;
    Ref<engine::Text> m_TxtTitle, m_TxtTipsTitle, m_TxtTalk, m_TxtTalk1;
    Ref<engine::Button> m_BtnOK, m_BtnFunction, m_BtnCancel;
    Ref<SceneObject> m_Mask;
    Vec2 m_TalkPlace{0}, m_TipsPlace{0};
    double m_begin = 0; // when the text appeared
};

// A short hint that lets touches through. {0} and {1} in its text are the coins that the player has and needs for a
// building or an upgrade. It belongs to the main screen or to one page, and is hidden while something else covers that.
class GuideWordPanel : public PanelOf<Panels::GuideWordPanel, AbstractPanel> {
    COMPONENT(GuideWordPanel, AbstractPanel, m_TranTalk, m_TxtTalk)
public:
    bool isOverlay() const override { return true; } // play continues while it is open
protected:
    void OnOpen() override;
    void OnPanelOpen(std::string key, std::optional<float> below, std::optional<BuildingId> building,
                     std::optional<UpgradeId> upgrade, std::optional<int> page) override;
    void OnFrame(float seconds) override;
    void Say(std::string text);

    Ref<SceneObject> m_TranTalk;
    Ref<engine::Text> m_TxtTalk;
private:
    void Write(std::string text);
    void UpdateText();
    void OnLanguage();
    std::string currentText() const;
    bool isPageVisible() const;

    std::string m_Key;
    BuildingId m_building{}; // that the player saves for …
    UpgradeId m_upgrade{};   // … or this one
    int m_page = -1;         // -1: the main screen
};

// Shows how to walk, with a thumb that moves the stick.
class GuideJoystickPanel : public AbstractPanel {
    COMPONENT(GuideJoystickPanel, AbstractPanel, m_Knob)
public:
    bool isOverlay() const override { return true; }
protected:
    void OnPanelOpen() override;
private:
    Ref<SceneObject> m_Knob;
};

// A speech bubble for a character in the world, which may be dimmed behind it.
class GuideHumanPanel : public PanelOf<Panels::GuideHumanPanel, GuideWordPanel> {
    COMPONENT(GuideHumanPanel, GuideWordPanel, m_ImgMask)
public:
    bool isOverlay() const override { return false; }
protected:
    void OnPanelOpen(Vec3 place, std::string key, std::optional<bool> isDimmed) override;
    void OnClose() override;
private:
    Ref<engine::Image> m_ImgMask;
};

// A dark layer that blocks all touches. It reports its sorting order to the code that opens it, which can lift a widget
// above it. With a GuideHighlightMask, a hole closes in around the widget.
class GuideMaskPanel : public PanelOf<Panels::CircleMaskPanel, AbstractPanel> {
    COMPONENT(GuideMaskPanel, AbstractPanel, m_RawImage)
protected:
    void OnPanelOpen(Run<int> place, Ref<SceneObject> widget, std::optional<MaskShape> shape) override;
    void OnSortingLayerUpdate() override;
private:
    Maybe<GuideHighlightMask> m_RawImage;
    Run<int> m_OnSortingLayerUpdateListener;
};

// A hand that taps on a widget and follows it. Without a widget, it waits below the middle to be tapped itself.
class GuideHandPanel : public PanelOf<Panels::GuideHandPanel, AbstractPanel> {
    COMPONENT(GuideHandPanel, AbstractPanel, m_HandImage)
public:
    bool isOverlay() const override { return true; }
protected:
    void OnUIInit() override;
    void OnPanelOpen(Ref<SceneObject> widget, Vec3 offset, bool isFromAbove) override;
    void OnFrame(float seconds) override;
private:
    void TapAt(Vec3 place); // on the canvas

    Ref<SceneObject> m_HandImage, m_Target;
    Vec3 m_OffsetPos{0}, m_OldPos{0};
};
} // namespace game
