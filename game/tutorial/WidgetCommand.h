#pragma once
#include <functional>

#include "framework/core/EventSystem.h"
#include "game/tutorial/AbstractGuideCommand.h"
#include "game/tutorial/UINodeFinder.h"

namespace game {
// Points at a widget, which may appear late, disappear with its panel, or be replaced by another one.
class WidgetCommand : public AbstractGuideCommand {
protected:
    void Follow(const UINodeFinder& finder)
    {
        FollowBy([finder] { return finder.FindNode(); });
    }
    // For widgets without a fixed path, which announce themselves with an event. The latest one counts.
    void FollowEvent(const Event<Ref<SceneObject>>& event)
    {
        m_eventWidget = nullptr;
        Listen(event, this, [this](Ref<SceneObject> widget) { m_eventWidget = widget; });
        FollowBy([this] { return m_eventWidget && m_eventWidget->isActiveInScene() ? m_eventWidget : nullptr; });
    }
    virtual void Point(const Ref<SceneObject>& widget) = 0; // runs at every change; null: no widget at the moment
private:
    Routine FollowBy(std::function<Ref<SceneObject>()> find)
    {
        for (Ref<SceneObject> last;; co_await engine::NextFrame())
            if (const Ref<SceneObject> widget = find(); widget.get() != last.get())
                Point(last = widget);
    }

    Ref<SceneObject> m_eventWidget;
};
} // namespace game
