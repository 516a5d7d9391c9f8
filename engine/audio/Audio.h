#pragma once

namespace engine {
void StartAudio(); // registers its components and its stages of the frame

// The sound device. Without one, sounds are silent but keep their time.
struct Audio {
    static void Open(); // on a thread, since finding a device is slow; logs if there is none
    static void Close();
    static bool isOpen();
    static void SetPaused(bool isPaused); // saves power, which even a silent device uses
};
} // namespace engine
