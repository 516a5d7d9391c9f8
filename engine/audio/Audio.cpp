#include "engine/audio/Audio.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Voice.h"
#include "engine/scene/Frame.h"

namespace engine {
void StartAudio()
{
    Classes<Component>::Add<AudioSource, AudioListener>();
    Assets::AllowThreads<AudioClip>();
    Frame::On(Stage::Drawing, "sounds", AudioSource::Follow);
}

bool Audio::Open()
{
    if (SoundDevice::Open())
        return true;
    WriteLog(LogKind::Info, "there is no sound device: the game plays silently");
    return false;
}

void Audio::Close() { SoundDevice::Close(); }
bool Audio::isOpen() { return SoundDevice::number() > 0; }
} // namespace engine
