#pragma once
#include <deque>
#include <string>
#include <vector>

#include "tests/play/Consent.h"
#include "tests/play/Dice.h"
#include "tests/play/Newcomer.h"
#include "tests/play/Receipts.h"
#include "tests/play/Sights.h"

namespace game {
// A monkey test. It taps anything on the screen at any time of day, once or twice, with or without ads, and lets the
// phone sleep for a night. Each round ends back on the island with a few steps. Failures include the recent actions.
class Fidget {
public:
    explicit Fidget(std::uint32_t seed) : m_dice(seed) {}

    void PlayARound();
    std::string Story() const { return m_consent.Story(); }
private:
    void Note(const std::string& deed);
    void Learn();   // roughly follows the lessons
    void GetRich(); // gives gems and tokens, and from no coins at all to plenty
    void OpenNextPage();
    const Sight& ChoosePage(); // no page repeats before all were opened
    void GoOnATrip();          // to town, into a duel, to the next island, to the store
    bool TapOn(std::string_view path);
    void DoSomething();
    void ComeHome(); // closes everything that is open
    void WalkSomeSteps();

    void TapSomeButton();
    void TapSomewhere() { Tap(SomePoint(), 1); }
    void Tap(Vec2 point, int times);
    void Drag();
    void PressBack();
    void GoToSomeBuilding();
    void Walk();
    void Sleep();
    void SleepOverMidnight();
    void SleepFor(double seconds);
    void ChangeFocus();
    void ChangeSize();
    void ChangeMood(); // how ads and the store respond
    Vec2 SomePoint();

    Dice m_dice;
    std::deque<std::string> m_diary;
    Consent m_consent{m_diary};
    Receipts m_receipts;
    Newcomer m_newcomer{[this](Vec2 point) { Tap(point, m_dice.isOneOf(3) ? 2 : 1); }}; // follows the lessons
    std::vector<Sight> m_pages;                                                         // of this island
    std::size_t m_nextPage = 0;
    int m_map = -1;
    double m_lastBack = -100;
    int m_learnt = 0; // lessons
    double m_lastLesson = 0;
};
} // namespace game
