#pragma once
#include <string>

#include "framework/Engine.h"

namespace game {
// Adds a click sound to the plain button on its object: its own, or the default one.
class ButtonSoundCompo : public Component {
    COMPONENT(ButtonSoundCompo, Component, soundName)
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void PlaySound();

    std::string soundName;
};
} // namespace game
