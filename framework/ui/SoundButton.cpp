#include "framework/ui/SoundButton.h"

#include "framework/data/AudioMgr.h"

namespace game {
void SoundButton::OnPointerClick()
{
    const bool isAudible = isInteractable() && m_IsSoundEnable && s_EnableSoundButton;
    const std::string sound = m_ClickSound.empty() && m_UseDefaultSound ? s_defaultClickSound : m_ClickSound;
    Button::OnPointerClick(); // may close the panel that this button is on
    if (isAudible && !sound.empty())
        AudioMgr::S().PlaySound(sound);
}
} // namespace game
