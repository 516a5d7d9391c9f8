#pragma once
#include "framework/Engine.h"
#include "framework/core/Log.h"

namespace game {
// Finds parts of a view by path, such as "list/row/icon". Returns null, with a log line, if there is no such part.
struct UIFinder {
    static Ref<SceneObject> FindTransform(Ref<SceneObject> parent, std::string_view path);

    template <class T> static Ref<T> Find(Ref<SceneObject> parent, std::string_view path)
    {
        const Ref<SceneObject> child = parent ? parent->Child(path) : nullptr;
        if (!child)
            Log::e("Error Not Find Compoment:{0}", path);
        return child ? child->Find<T>() : nullptr;
    }
    template <class T>
    static Ref<T> FindInChild(Ref<SceneObject> parent, std::string_view childPath, std::string_view path)
    {
        const Ref<SceneObject> child = FindTransform(parent, childPath);
        return child ? Find<T>(child, path) : nullptr;
    }
    // The first one in the child or below it.
    template <class T>
    static Ref<T> FindInChildChildren(Ref<SceneObject> parent, std::string_view childPath, bool includeInactive)
    {
        const Ref<SceneObject> child = FindTransform(parent, childPath);
        if (!child)
            Log::e("Error Not Find:{0}", childPath);
        else
            for (const Ref<T>& found : child->FindAllBelow<T>())
                if (includeInactive || found->object().isActiveInScene())
                    return found;
        return nullptr;
    }
};

// Switches for a whole view, including inactive parts.
struct UITools {
    static void SetSceneObjectLayer(SceneObject& root, int layer) { root.SetLayer(layer, true); }
    static void SetCanvasState(const SceneObject& root, bool isEnabled);           // whether it is drawn
    static void SetGraphicRaycasterState(const SceneObject& root, bool isEnabled); // whether it takes touches
};
} // namespace game
