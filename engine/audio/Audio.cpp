#include "engine/audio/Audio.h"

#include <optional>

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Voice.h"
#include "engine/scene/BackgroundWork.h"
#include "engine/scene/Frame.h"

namespace engine {
void StartAudio()
{
    Classes<Component>::Add<AudioSource, AudioListener>();
    Assets::AllowThreads<AudioClip>();
    Frame::On(Stage::Drawing, "sounds", AudioSource::Follow);
}

static std::optional<BackgroundWork> s_opening;

void Audio::Open()
{
    s_opening.emplace([] {
        if (!SoundDevice::Open())
            WriteLog(LogKind::Info, "there is no sound device: the game plays silently");
    });
}

void Audio::Close()
{
    s_opening.reset();
    SoundDevice::Close();
}

bool Audio::isOpen() { return SoundDevice::number() > 0; }
} // namespace engine
