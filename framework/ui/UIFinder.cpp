#include "framework/ui/UIFinder.h"

#include "engine/ui/Canvas.h"

namespace game {
Ref<SceneObject> UIFinder::FindTransform(Ref<SceneObject> parent, std::string_view path)
{
    if (!parent)
        return nullptr;
    const Ref<SceneObject> child = parent->Child(path);
    if (!child)
        Log::e("Error Not Find Obj:{0}", path);
    return child;
}

template <class T> static void Switch(const SceneObject& root, bool isEnabled)
{
    for (const Ref<T>& part : root.FindAllBelow<T>())
        part->SetEnabled(isEnabled);
}

void UITools::SetCanvasState(const SceneObject& root, bool isEnabled) { Switch<engine::Canvas>(root, isEnabled); }
void UITools::SetGraphicRaycasterState(const SceneObject& root, bool isEnabled)
{
    Switch<engine::HitTester>(root, isEnabled);
}
} // namespace game
