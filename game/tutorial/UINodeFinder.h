#pragma once
#include <functional>
#include <string>

#include "engine/base/ClassName.h"
#include "framework/Engine.h"

namespace game {
// What the tutorial may call by name on a component of a widget: for a button that stands in a list, or an order to a panel.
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

// A widget that the tutorial points at: its panel's name, and its path below that; none for the whole panel. With a call it
// is the one that this answers.
struct UINodeFinder {
    std::string m_TargetPanel, m_TargetUINode;
    std::string call; // of a MonoFuncCall
    Args texts;

    Ref<SceneObject> FindNode() const; // absent while the panel is closed, or the widget hidden or off the screen
};
struct AskedWidget : UINodeFinder {}; // by a call: "#0,UpgradeListPanel,GetUpgradeButton,1011"
} // namespace game
