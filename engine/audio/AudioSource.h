#pragma once
#include <memory>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/audio/Voice.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// Plays a clip; if it has a range, from its object's position. It starts automatically when it is enabled with a clip,
// and stops when it is disabled. Its time follows the unscaled clock, with or without a device.
class AudioSource : public Component {
    COMPONENT(AudioSource, Component, clip, loop, volume, pitch, nearest, farthest)
public:
    ~AudioSource() override;

    void SetClip(const Asset<AudioClip>& next); // stops the old one
    void SetLoop(bool loops);
    void SetVolume(float share) { volume = share; }
    void SetPitch(float share);           // also changes its speed
    void SetRange(float near, float far); // units: full volume up to near, silent beyond far; 0, 0: everywhere

    void Play(); // from the start, or from where it was paused
    void Pause();
    void Stop();
    void PlayOneShot(const Asset<AudioClip>& sound); // once, in addition to the clip
    bool isPlaying() const;

    static void UpdateAll(float seconds); // updates all of them, once per frame
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    double clipTime() const; // seconds into the clip
    void RestartTime();
    Voice::Settings voiceSettings(bool loops) const;
    void UpdateVoices(Vec3 listener);

    Asset<AudioClip> clip;
    bool loop = false;
    float volume = 1, pitch = 1, nearest = 0, farthest = 0;

    bool m_isRunning = false;
    double m_beginInClip = 0, m_beginTime = 0; // a position in the clip, and the time at which it was played
    std::unique_ptr<Voice> m_voice;            // while it can be heard
    std::vector<std::unique_ptr<Voice>> m_oneShots;
};
} // namespace engine
