/*
 * Walks a path name by name, creating what is missing if asked, and gives component singletons the
 * object they live on.
 */
#include "framework/core/SceneObjectHelper.h"

#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "framework/core/Singleton.h"

namespace game {
Ref<SceneObject> SceneObjectHelper::FindSceneObject(Ref<SceneObject> root, std::string_view path, Missing missing)
{
    // An empty path finds nothing, even with a root.
    Ref<SceneObject> found = path.empty() ? nullptr : root;
    while (!path.empty()) {
        const std::string_view name = path.substr(0, path.find('/'));
        // The last name has no slash after it, so the minimum stops at the end: "A/B" loses 2
        // characters, then 1.
        path.remove_prefix(std::min(path.size(), name.size() + 1));
        const Ref<SceneObject> above = found;
        found = above ? above->Child(name) : engine::Scene::Find(name);
        if (found)
            continue;
        if (missing == Missing::Ignore)
            return nullptr;
        found = SceneObject::Create(std::string(name), above);
        // Only a newly created top object is marked; one that already existed is left as it was.
        if (!above && missing == Missing::BuildPersistent)
            found->KeepAcrossScenes();
    }
    return found;
}

bool MonoSingleton::isApplicationQuit() { return engine::Frame::isQuitting(); }

SceneObject& MonoSingleton::Host(std::string_view path, std::string_view className)
{
    const std::string name = path.empty() ? Format("Singleton of {0}", className) : std::string(path);
    return *SceneObjectHelper::FindSceneObject(nullptr, name, SceneObjectHelper::Missing::BuildPersistent);
}
} // namespace game
