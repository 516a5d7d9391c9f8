#pragma once
#include <memory>
#include <string>

#include "engine/scene/Loading.h"
#include "engine/scene/SceneObject.h"

namespace engine {
enum class SceneMode { Single, Additive }; // Single: all else goes, but for what is marked with KeepAcrossScenes

// A world on its way: a template whose copy becomes a top-level object of the scene's name. It goes on loading without
// this handle.
class SceneLoading {
public:
    SceneLoading() = default;

    bool isDone() const;           // it stands in the scene, or can't be loaded; turns at a frame's start
    float progress() const;        // 0.9: all is ready and only waits to be let in
    void SetHeld(bool isHeld);     // a held one isn't let in
    void Finish();                 // now, also when held
    Ref<SceneObject> root() const; // absent before, and when it couldn't be loaded

    static void LetIn(); // those that are ready: at each frame's start
    static void Clear();
private:
    friend struct Scene;
    struct State;
    explicit SceneLoading(std::shared_ptr<State> state) : m_state(std::move(state)) {}

    std::shared_ptr<State> m_state;
};
} // namespace engine
