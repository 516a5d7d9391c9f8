#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Joystick.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/events/Guide.h"
#include "game/ids/panels/Guide.h"
#include "game/tutorial/GuideHighlightMask.h"
#include "game/tutorial/GuideRegistry.h"
#include "game/tutorial/WidgetCommand.h"

namespace game {
using engine::Button, engine::StickInput;

namespace {
// Lifts a widget above a dark layer that blocks all other touches. If the widget disappears, the layer closes;
// otherwise the player couldn't touch anything.
class HighlightCommand : public WidgetCommand {
public:
    using Mask = Panel<Run<int>, Ref<SceneObject>, std::optional<MaskShape>>;
    explicit HighlightCommand(const Mask& maskPanel) : m_MaskPanel(maskPanel) {}
    void OnStart(const UINodeFinder& widget, std::optional<bool> closes, std::optional<MaskShape> shape)
    {
        m_NeedClose = closes.value_or(true);
        m_shape = shape.value_or(MaskShape::NONE);
        Follow(widget);
    }
    void OnStartFromEvent() { FollowEvent(Events::OnSetHighlightUI); }
protected:
    void Point(const Ref<SceneObject>& widget) override
    {
        m_Widget = widget;
        m_Lift = {};
        StickInput::Unlock(this);
        if (!widget)
            return UIMgr::S().ClosePanelAsUIID(m_MaskPanel);
        StickInput::Lock(this);
        UIMgr::S().OpenTopPanel(m_MaskPanel, Run<int>(this, &HighlightCommand::Raise), widget, m_shape);
    }
    void OnFinish(bool forceClean) override
    {
        m_Lift = {};
        if (forceClean || m_NeedClose)
            UIMgr::S().ClosePanelAsUIID(m_MaskPanel);
    }
private:
    void Raise(int layerOrder) // runs at each change of the panel order
    {
        m_Lift = {}; // first: the end of the old lift puts the widget back
        m_Lift = engine::OrderOverride(m_Widget, layerOrder + 1);
    }

    Mask m_MaskPanel;
    MaskShape m_shape = MaskShape::NONE;
    bool m_NeedClose = true; // false: the next step keeps the layer
    Ref<SceneObject> m_Widget;
    engine::OrderOverride m_Lift;
};

// A hand that taps on the widget. Without a widget, the player taps on the hand itself, which ends the step.
class GuideHandCommand : public WidgetCommand {
public:
    void OnStart(const EndsUnlessGiven<UINodeFinder>& widget, std::optional<bool> closes, std::optional<Vec3> offset,
                 std::optional<bool> isFromAbove)
    {
        m_NeedClose = closes.value_or(true);
        m_Offset = offset.value_or(Vec3(0));
        m_Flip = isFromAbove.value_or(false);
        if (widget)
            return Follow(*widget);
        Listen(Events::OnWorldHandBeClick, this, &GuideHandCommand::FinishStep);
        UIMgr::S().OpenTopPanel(Panels::GuideHandPanel, Ref<SceneObject>(), Vec3(0), false);
    }
protected:
    void Point(const Ref<SceneObject>& widget) override
    {
        if (widget)
            UIMgr::S().OpenTopPanel(Panels::GuideHandPanel, widget, m_Offset, m_Flip);
        else
            UIMgr::S().ClosePanelAsUIID(EngineUI::GuideHandPanel);
    }
    void OnFinish(bool forceClean) override
    {
        if (forceClean || m_NeedClose)
            UIMgr::S().ClosePanelAsUIID(EngineUI::GuideHandPanel);
    }
private:
    bool m_NeedClose = true, m_Flip = false;
    Vec3 m_Offset{0};
};

// Waits until the player has pressed this button.
class ButtonCommand : public WidgetCommand {
public:
    void OnStart(const UINodeFinder& widget) { Follow(widget); }
protected:
    void Point(const Ref<SceneObject>& widget) override
    {
        if (const Ref<Button> button = widget ? widget->Find<Button>() : nullptr) {
            const Run<> pressed(this, &ButtonCommand::FinishStep);
            button->onClick.Remove(pressed);
            button->onClick.Add(pressed);
        }
    }
};
} // namespace

void RegisterWidgetCommands()
{
    AddCommand("ButtonCommand", StepEnds::Later, &ButtonCommand::OnStart);
    AddCommand("GuideHandCommand", StepEnds::Later, &GuideHandCommand::OnStart);
    AddCommand("CustomGuideHandCommand", StepEnds::Later, &GuideHandCommand::OnStart);
    AddCommand("HighlightUICommand", StepEnds::Never, &HighlightCommand::OnStart, Panels::HighlightMaskPanel);
    AddCommand("MyHighlightUICommand", StepEnds::Never, &HighlightCommand::OnStart, Panels::CircleMaskPanel);
    AddCommand("EventHighlightUICommand", StepEnds::Never, &HighlightCommand::OnStartFromEvent,
               Panels::CircleMaskPanel);
}
} // namespace game
