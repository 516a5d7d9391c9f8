#pragma once
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
// Copies a tree of objects: names, places, components and their listed fields. References inside the tree point into the
// copy, those to things outside stay.
class TreeCopy {
public:
    static SceneObject& Copy(const SceneObject& original); // detached: no hook has run

    // Gives a finished copy its place in the scene; its hooks run in this call.
    static void EnterScene(SceneObject& copy, Ref<SceneObject> parent, Keep placement);

    // Makes an instance like its original again. Surplus things go; false when it has lost something.
    static bool Reset(SceneObject& instance, const SceneObject& original);

    static Component* TwinOf(const Component& component, const SceneObject& original, SceneObject& copy);
private:
    ~TreeCopy(); // forgets who was whose twin

    SceneObject& CopyNode(const SceneObject& from);
    bool Match(SceneObject& to, const SceneObject& from);
    void CopyFields();
    void Pair(const Object& from, Object& to);
    static void CopyPose(SceneObject& to, const SceneObject& from);

    std::vector<std::pair<const Component*, Component*>> m_components;
    std::vector<std::uint32_t> m_slots;
};
} // namespace engine
