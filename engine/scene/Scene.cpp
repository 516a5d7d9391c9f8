#include "engine/scene/Scene.h"

#include "engine/scene/Passes.h"
#include "engine/scene/SceneRoots.h"

namespace engine {
template <class Fits>
static void Collect(SceneObject& object, const Fits& fits, std::vector<Ref<SceneObject>>& found, std::size_t most)
{
    if (!object.isActiveInScene())
        return;
    if (fits(object))
        found.push_back(object);
    for (int i = 0; i < object.childCount() && found.size() < most; ++i)
        Collect(object.child(i), fits, found, most);
}

template <class Fits> static std::vector<Ref<SceneObject>> Collect(const Fits& fits, std::size_t most)
{
    std::vector<Ref<SceneObject>> found;
    for (SceneObject* root : SceneRoots::all())
        if (found.size() < most)
            Collect(*root, fits, found, most);
    return found;
}

static Ref<SceneObject> First(const std::vector<Ref<SceneObject>>& found)
{
    return found.empty() ? nullptr : found.front();
}

Ref<SceneObject> Scene::Find(std::string_view name)
{
    return First(Collect([name](const SceneObject& object) { return object.name() == name; }, 1));
}

Ref<SceneObject> Scene::FindTagged(std::string_view tag)
{
    return First(Collect([tag](const SceneObject& object) { return object.tag() == tag; }, 1));
}

std::vector<Ref<SceneObject>> Scene::FindAllTagged(std::string_view tag)
{
    return Collect([tag](const SceneObject& object) { return object.tag() == tag; }, SIZE_MAX);
}

std::vector<Ref<SceneObject>> Scene::roots() { return {SceneRoots::all().begin(), SceneRoots::all().end()}; }

void Scene::Clear() { Passes::Clear(); }
} // namespace engine
