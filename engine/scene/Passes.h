#pragma once
#include <array>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
// Whom each hook has to visit, in the order of creation, and what waits for the frame's end.
class Passes {
public:
    static void Add(Component& component);   // when it gets its object
    static void Renew(Component& component); // a pool gives it out again: it is created and started anew
    static void AwaitStart(Component& component);
    static void AwaitEnd(Component& component);
    static void AwaitEnd(SceneObject& object);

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
