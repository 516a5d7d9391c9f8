#pragma once
#include <memory>
#include <string>

#include "engine/scene/Loading.h"
#include "engine/scene/SceneObject.h"

namespace engine {
enum class SceneMode { Single, Additive }; // Single: destroys everything that isn't marked with KeepAcrossScenes

// A scene that is being loaded: a template, whose copy becomes a top-level object with the scene's name. Loading
// continues without this handle.
class SceneLoading {
public:
    SceneLoading() = default;

    bool isDone() const;           // it has been added or can't be loaded; changes at the start of a frame
    float progress() const;        // 0.9: ready, but not added yet
    void SetHeld(bool isHeld);     // it isn't added while it is held
    void Finish();                 // adds it immediately, even if held
    Ref<SceneObject> root() const; // null before that, or if loading failed

    static void AddReadyScenes(); // adds the scenes that are ready, at each frame's start
    static void Clear();
private:
    friend struct Scene;
    struct State;
    explicit SceneLoading(std::shared_ptr<State> state) : m_state(std::move(state)) {}

    std::shared_ptr<State> m_state;
};
} // namespace engine
