#pragma once
#include <string_view>

#include "engine/base/Clock.h"

namespace game {
enum class PaidBy { Coins, Advert, Included }; // Included: another purchase brings it along

// What a purchase answers when it is asked whether it can be made, and when it is made.
enum class Outcome { Ok, Coins, Gems, Level, Advert }; // too few of them, nothing above it, no advert now

// The text that tells the player why not.
constexpr std::string_view ReasonOf(Outcome outcome)
{
    constexpr std::string_view KEYS[] = {"", "NotEnoughCoin", "Battle_nogems", "Tips_max", "Need_More"};
    return KEYS[int(outcome)];
}

// A button offers an advert while the player can't pay. One that has just turned into that is deaf for a moment: the
// finger was on its way to something else.
class AdvertOffer {
public:
    void Set(bool isFree)
    {
        if (isFree && !m_isFree)
            m_since = engine::Clock::unscaled();
        m_isFree = isFree;
    }
    bool isFree() const { return m_isFree; }
    bool isSettled() const { return engine::Clock::unscaled() - m_since > MOMENT; }
private:
    static constexpr double MOMENT = 0.4; // seconds

    bool m_isFree = false;
    double m_since = -MOMENT;
};
} // namespace game
