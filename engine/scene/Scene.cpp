#include "engine/scene/Scene.h"

#include "engine/scene/ComponentLifecycle.h"
#include "engine/scene/SceneRoots.h"

namespace engine {
static Ref<SceneObject> FindIn(SceneObject& object, std::string_view name)
{
    if (!object.isActiveInScene())
        return nullptr;
    if (object.name() == name)
        return object;
    for (int i = 0; i < object.childCount(); ++i)
        if (const Ref<SceneObject> found = FindIn(object.child(i), name))
            return found;
    return nullptr;
}

Ref<SceneObject> Scene::Find(std::string_view name)
{
    for (SceneObject* const root : SceneRoots::all())
        if (const Ref<SceneObject> found = FindIn(*root, name))
            return found;
    return nullptr;
}

std::vector<Ref<SceneObject>> Scene::roots() { return {SceneRoots::all().begin(), SceneRoots::all().end()}; }

void Scene::Clear() { ComponentLifecycle::Clear(); }
} // namespace engine
