#include "engine/audio/Audio.h"

#include <optional>

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Voice.h"
#include "engine/base/Clock.h"
#include "engine/scene/BackgroundWork.h"
#include "engine/scene/Frame.h"

namespace engine {
static std::optional<BackgroundWork> s_opening;
static bool s_hasLostDevice = false;

// Reopens a lost device: a sound server may restart, or a headset may switch itself off.
static void ReopenLostDevice(float)
{
    constexpr double INTERVAL = 2; // seconds
    static double next = 0;
    if (!s_opening || !s_opening->isDone() || Clock::real() < next)
        return;
    next = Clock::real() + INTERVAL;
    if (SoundDevice::number() > 0 ? SoundDevice::isConnected() : !s_hasLostDevice)
        return;
    s_hasLostDevice = true;
    SoundDevice::Close();
    s_opening.emplace("sound device", [] { SoundDevice::Open(); });
}

void StartAudio()
{
    Classes<Component>::Add<AudioSource, AudioListener>();
    Assets::AllowPreloading<AudioClip>();
    Frame::On(Stage::Drawing, "sounds", AudioSource::UpdateAll);
    Frame::On(Stage::Drawing, "the sound device", ReopenLostDevice);
}

void Audio::Open()
{
    s_opening.emplace("sound device", [] {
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
void Audio::SetPaused(bool isPaused) { SoundDevice::SetPaused(isPaused); }
} // namespace engine
