#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string_view>

#include "tests/TestWorld.h"

namespace game {
// A simulated new player who does only what the screen says. A greedy one first buys whatever is affordable.
class Newcomer {
public:
    explicit Newcomer(bool isGreedy = false) : m_isGreedy(isGreedy) {}
    explicit Newcomer(std::function<void(engine::Vec2)> tap) : m_tap(std::move(tap)) {}

    void Act();    // one action: an answer, a purchase, or some steps along the guide line
    bool Answer(); // confirms or closes a dialog; false if there is none
private:
    bool Press(std::string_view path);
    void FaceArrow();
    std::optional<engine::Vec3> Destination();
    std::optional<engine::Vec3> AffordableGoal(); // taps the first one on the screen to see the way there

    std::function<void(engine::Vec2)> m_tap = &TestWorld::Press;
    bool m_isGreedy = false, m_hasTurned = false;
    std::map<std::string_view, int> m_presses; // since the number of coins changed
    std::int64_t m_lastCoins = 0;
    double m_countingSince = 0; // when m_presses was last cleared, in seconds
    int m_goalId = 0;
    std::optional<engine::Vec3> m_place; // where m_goalId is
};
} // namespace game
