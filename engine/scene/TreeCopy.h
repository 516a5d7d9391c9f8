#pragma once
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
// Copies a tree of objects: names, transforms, components and their listed fields. References within the tree are
// redirected to the copies; all others stay unchanged.
class TreeCopy {
public:
    static SceneObject& Copy(const SceneObject& original); // not in the scene yet; no hooks have run

    // Adds a finished copy to the scene. Its hooks run inside the call.
    static void EnterScene(SceneObject& copy, Ref<SceneObject> parent, Keep placement);

    // Resets an instance to the state of its original. Added parts are destroyed. Returns false if a part is missing.
    static bool Reset(SceneObject& instance, const SceneObject& original);

    static Component* CounterpartOf(const Component& component, const SceneObject& original, SceneObject& copy);
private:
    ~TreeCopy(); // clears the links from originals to copies

    SceneObject& CopyNode(const SceneObject& from);
    bool Match(SceneObject& to, const SceneObject& from);
    void CopyFields();
    void Pair(const Object& from, Object& to);
    static void CopyPose(SceneObject& to, const SceneObject& from);

    std::vector<std::pair<const Component*, Component*>> m_components;
    std::vector<std::uint32_t> m_slots;
};
} // namespace engine
