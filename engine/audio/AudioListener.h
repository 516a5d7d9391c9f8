#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
// The position from which the scene is heard: the last one that was enabled, or the world's origin if there is none.
class AudioListener : public Component {
    COMPONENT(AudioListener, Component)
public:
    static Ref<AudioListener> current();
protected:
    void OnEnable() override;
};
} // namespace engine
