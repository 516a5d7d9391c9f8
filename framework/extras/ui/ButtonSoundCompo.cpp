#include "framework/extras/ui/ButtonSoundCompo.h"

#include "framework/data/AudioMgr.h"
#include "framework/ui/SoundButton.h"

namespace game {
void ButtonSoundCompo::OnEnable()
{
    if (const auto button = object().Find<engine::Button>())
        button->onClick.Add({this, &ButtonSoundCompo::PlaySound});
}

void ButtonSoundCompo::OnDisable()
{
    if (const auto button = object().Find<engine::Button>())
        button->onClick.Remove({this, &ButtonSoundCompo::PlaySound});
}

void ButtonSoundCompo::PlaySound()
{
    const std::string& sound = soundName.empty() ? SoundButton::s_defaultClickSound : soundName;
    if (!sound.empty())
        AudioMgr::S().PlaySound(sound);
}
} // namespace game
