#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
// The ear of the scene; the one that was switched on last counts. Without any it is at the world's middle.
class AudioListener : public Component {
    COMPONENT(AudioListener, Component)
public:
    static Ref<AudioListener> current();
protected:
    void OnEnable() override;
};
} // namespace engine
