#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/base/Math.h"

namespace engine {
// A sound that is actually heard, on an open device. Short clips are decoded once, long ones in pieces while they play.
class Voice {
public:
    struct Settings {
        float volume = 1, pitch = 1;
        float near = 0, far = 0; // units from the listener; far 0: the same everywhere
        Vec3 place{0};
        bool loops = false;
    };

    Voice(const Asset<AudioClip>& clip, const Settings& settings, double begin = 0); // seconds into the clip
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    void Update(const Settings& settings); // once a frame
    void FadeOut();                        // fades out within a tenth of a second
    bool isOver() const;
    bool isLost() const; // its device is gone

    static void PlaceListener(Vec3 place, Quat turn);
private:
    struct Stream;
    void QueueBuffers(int pieces);

    Asset<AudioClip> m_clip;
    std::unique_ptr<Stream> m_stream; // of long clips
    std::uint32_t m_source = 0;       // 0 if the device has no free source
    int m_device;                     // number of its device
    bool m_loops = false;
};

// The device behind Audio. With a rate, it outputs samples through Render() instead of playing them.
struct SoundDevice {
    static bool Open(int renderRate = 0);
    static void Close();
    static int number(); // counts the devices opened so far; 0 if none is open
    static bool isConnected();
    static bool isRunning(); // in browsers, false before the first touch and during a call
    static void SetPaused(bool isPaused);
    static void FadeOut(std::uint32_t source);    // with a short fade
    static std::vector<float> Render(int frames); // left and right samples alternate
};
} // namespace engine
