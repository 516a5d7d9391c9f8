#pragma once
#include <memory>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/audio/Voice.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// Plays a clip, at its object's place once it has a range. Switched on while it holds a clip, it starts by itself;
// switched off, it stops. It keeps its time on the unscaled clock, whether there is a device or not.
class AudioSource : public Component {
    COMPONENT(AudioSource, Component, clip, loop, volume, pitch, nearest, farthest)
public:
    ~AudioSource() override;

    void SetClip(const Asset<AudioClip>& next); // stops the old one
    void SetLoop(bool loops);
    void SetVolume(float share) { volume = share; }
    void SetPitch(float share);           // also its speed
    void SetRange(float near, float far); // units: full up to near, silent from far on; 0, 0: everywhere

    void Play(); // from the start, or from where it was paused
    void Pause();
    void Stop();
    void PlayOver(const Asset<AudioClip>& sound); // once, over whatever is playing
    bool isPlaying() const;

    static void Follow(float seconds); // all of them, once a frame
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    double place() const; // seconds into the clip
    void CountFromHere();
    Voice::Sound here(bool loops) const;
    void Sound(Vec3 ear);

    Asset<AudioClip> clip;
    bool loop = false;
    float volume = 1, pitch = 1, nearest = 0, farthest = 0;

    bool m_isRunning = false;
    double m_begin = 0, m_since = 0; // it was at the one when the clock said the other
    std::unique_ptr<Voice> m_voice;  // while it can be heard
    std::vector<std::unique_ptr<Voice>> m_over;
};
} // namespace engine
