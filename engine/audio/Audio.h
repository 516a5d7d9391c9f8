#pragma once

namespace engine {
void StartAudio(); // its classes and its part in the frame

// The device that plays. Without one everything keeps its time and stays silent.
struct Audio {
    static void Open(); // on a thread, since looking for a device takes long; one log line when there is none
    static void Close();
    static bool isOpen();
    static void SetPaused(bool isPaused); // a device that plays nothing costs power, too
};
} // namespace engine
