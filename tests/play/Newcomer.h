#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string_view>

#include "tests/TestWorld.h"

namespace game {
// Does what the screen tells him, and nothing else. A greedy one buys whatever he can pay first.
class Newcomer {
public:
    explicit Newcomer(bool isGreedy = false) : m_isGreedy(isGreedy) {}
    explicit Newcomer(std::function<void(engine::Vec2)> tap) : m_tap(std::move(tap)) {}

    void Act();    // one deed: an answer, a purchase, or some steps on the way that is shown
    bool Answer(); // presses what a dialog wants to hear, or its cross; false when nothing asks
private:
    bool Press(std::string_view path);
    void FaceArrow();
    std::optional<engine::Vec3> Goal();
    std::optional<engine::Vec3> Aim(); // a tap on the first goal that he can pay shows the way

    std::function<void(engine::Vec2)> m_tap = &TestWorld::Press;
    bool m_isGreedy = false, m_hasTurned = false;
    std::map<std::string_view, int> m_presses; // since his purse changed
    std::int64_t m_purse = 0;
    double m_since = 0; // seconds
    int m_aim = 0;
    std::optional<engine::Vec3> m_place; // where it lies
};
} // namespace game
