#pragma once
#include <array>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
// Stores which components each hook visits, in order of creation, and what to destroy at the end of the frame.
class ComponentLifecycle {
public:
    static void Add(Component& component);   // when it is attached to its object
    static void Renew(Component& component); // reused from a pool: OnCreate and OnStart run again
    static void QueueStart(Component& component);
    static void QueueDestruction(Component& component);
    static void QueueDestruction(SceneObject& object);

    static void Start();
    static void Step(float seconds);
    static void Frame(float seconds);
    static void LateFrame(float seconds);
    static void Focus(bool hasFocus);
    static void Pause(bool isPaused);
    static void Quit();
    static void Gui();
    static void DestroyDying();
    static void Clear();
private:
    using List = std::vector<Component*>;
    template <class Call> static void Visit(List& list, std::string_view hook, Call&& call);
    static void CallDestroyHook(Component& component);
    static void CallDestroyHooks(SceneObject& object);
    static void Forget(Component& component);
    static void Forget(SceneObject& object);
};
} // namespace engine
