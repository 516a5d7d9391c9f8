#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "framework/Engine.h"

namespace game {
// A button with a click sound: its own, or the default one.
class SoundButton : public engine::Button {
    COMPONENT(SoundButton, Button, m_ClickSound, m_IsSoundEnable, m_UseDefaultSound)
public:
    static inline std::string s_defaultClickSound;
    static inline bool s_EnableSoundButton = true;

    void OnPointerClick() override;
private:
    std::string m_ClickSound;
    bool m_IsSoundEnable = true, m_UseDefaultSound = true;
};
} // namespace game
