#pragma once
#include "engine/base/Clock.h"

namespace game {
enum class PaidBy { Coins, Ad, Included }; // Included: free with another purchase

// The result of a purchase, or of the check whether it is possible.
enum class Outcome { Ok, TooExpensive, MaxLevel };

// A button offers an ad while the player can't pay. Right after the switch, it ignores taps for a moment, because they
// were meant for something else.
class AdOffer {
public:
    void Set(bool isFree)
    {
        if (isFree && !m_isFree)
            m_since = engine::Clock::unscaled();
        m_isFree = isFree;
    }
    bool isFree() const { return m_isFree; }
    bool acceptsTaps() const { return engine::Clock::unscaled() - m_since > MOMENT; }
private:
    static constexpr double MOMENT = 0.4; // seconds

    bool m_isFree = false;
    double m_since = -MOMENT;
};
} // namespace game
