#pragma once
#include <functional>
#include <string>

#include "engine/base/ClassName.h"
#include "framework/Engine.h"

namespace game {
// Functions that the tutorial can call by name on a component of a widget: to find a button in a list, or to control a
// panel.
struct MonoFuncCall {
    using Function = std::function<Ref<SceneObject>(const SceneObject& widget, const Args& texts)>;
    static void Add(std::string name, Function function);
    static const Function* Find(std::string_view name); // "ShopPanel.GetFreeManager"; null for none

    template <class T>
    static void Add(std::string_view method, Ref<SceneObject> (T::*function)(const Args& texts) const)
    {
        Add(std::string(engine::ClassName<T>()).append(".").append(method),
            [function](const SceneObject& widget, const Args& texts) -> Ref<SceneObject> {
                const Ref<T> component = widget.Find<T>();
                return component ? (component.get()->*function)(texts) : nullptr;
            });
    }
};

// A widget that the tutorial points at: the name of its panel, and its path below that, which is empty for the panel
// itself. With a call, it is the widget that the call returns.
struct UINodeFinder {
    std::string m_TargetPanel, m_TargetUINode;
    std::string call; // name of a MonoFuncCall
    Args texts;

    Ref<SceneObject> FindNode() const; // null while the panel is closed, or the widget is hidden or off the screen
};
struct WidgetFromCall : UINodeFinder {}; // found by a call: "#0,UpgradeListPanel,GetUpgradeButton,1011"
} // namespace game
