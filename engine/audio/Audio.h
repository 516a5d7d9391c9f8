#pragma once

namespace engine {
void StartAudio(); // its classes and its part in the frame

// The device that plays. Without one everything keeps its time and stays silent.
struct Audio {
    static bool Open(); // false, with a log line, when there is none
    static void Close();
    static bool isOpen();
};
} // namespace engine
