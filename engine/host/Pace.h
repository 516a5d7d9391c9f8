#pragma once
#include <cstdint>

namespace engine {
// How evenly pictures come, whatever the display. Moments and lengths are microseconds.
class Pace {
public:
    // One of ours lasts at least so long, and whole ones of the display: all of 60, 75, 90 or 100 a second, every second
    // one of 120, 144 or 165, every third one of 240.
    static constexpr std::int64_t SHORTEST = 9'600;

    void Follow(int rate); // of the display, in pictures a second; before each frame, since the window may have moved
    int pictures() const { return m_pictures; } // of the display, that are one of ours

    // The length of the frame that begins now. It begins when the system lets it, a little sooner or later each time, and
    // the world would tremble below whoever walks: so the game's time passes as evenly as the pictures come.
    std::int64_t Begin(std::int64_t now);

    // After a frame's begin: when the next one may begin, should no display hold it up, and until when its picture may be
    // shown once more without holding up the next one.
    std::int64_t soonest(bool isHurried) const;
    std::int64_t latest() const;
private:
    int m_rate = 0, m_pictures = 1;
    double m_length = 0;            // of ours, by the display's rate
    double m_usual = 0, m_told = 0; // how long frames really last, and the moment that the game has come to
};
} // namespace engine
