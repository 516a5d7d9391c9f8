#pragma once
#include <cstdint>

namespace engine {
// Keeps frames evenly spaced on any display. All times are in microseconds.
class FramePacer {
public:
    // The minimum length of a game frame, which lasts for a whole number of display frames: one at 60, 75, 90 or 100
    // Hz, two at 120, 144 or 165 Hz, three at 240 Hz.
    static constexpr std::int64_t SHORTEST = 9'600;

    void SetDisplayRate(int rate); // call it before each frame, since the window may have moved to another display
    int pictures() const { return m_pictures; } // display frames per game frame

    // Returns the length of the frame that begins now. Frames begin slightly early or late, which would make the world
    // jitter while a character walks. So the game's time advances as evenly as the display shows frames.
    std::int64_t Begin(std::int64_t now);

    // To be called after Begin(): the earliest start of the next frame if no display delays it, and the latest time at
    // which this frame's picture can be shown once more without delaying the next frame. isHurried: the next frame was
    // requested by Engine::RequestFastFrame().
    std::int64_t soonest(bool isHurried) const;
    std::int64_t latest() const;
private:
    int m_rate = 0, m_pictures = 1;
    double m_length = 0;                  // of a game frame, by the display's rate
    double m_average = 0, m_gameTime = 0; // the real length of frames, and the game's time
};
} // namespace engine
