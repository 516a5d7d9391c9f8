#pragma once
#include <string>

#include "framework/Engine.h"

namespace game {
// Lets the plain button on its object be heard: by its own sound, or else the one of all buttons.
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
