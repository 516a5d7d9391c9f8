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
// Touches whatever lies on the screen, at any time of any day: once or twice, while adverts come or don't, while the phone
// sleeps for a night. A round ends back on the island, where he walks some steps. What goes wrong fails the test, with all
// that he did before.
class Fidget {
public:
    explicit Fidget(std::uint32_t seed) : m_dice(seed) {}

    void PlayARound();
    std::string Story() const { return m_consent.Story(); }
private:
    void Note(const std::string& deed);
    void Learn();   // what the lessons want, more or less
    void GetRich(); // he can pay for all, or for nothing
    void OpenNextPage();
    const Sight& ChoosePage(); // each one before any comes again
    void GoOnATrip();          // to town, into a duel, to the next island, to the store
    bool TapOn(std::string_view path);
    void DoSomething();
    void ComeHome(); // closes what he has opened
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
    void ChangeMood(); // of adverts and store
    Vec2 SomePoint();

    Dice m_dice;
    std::deque<std::string> m_diary;
    Consent m_consent{m_diary};
    Receipts m_receipts;
    Newcomer m_newcomer{[this](Vec2 point) { Tap(point, m_dice.isOneOf(3) ? 2 : 1); }}; // while there are lessons
    std::vector<Sight> m_pages;                                                         // of this island
    std::size_t m_nextPage = 0;
    int m_map = -1;
    double m_lastBack = -100;
    int m_learnt = 0; // lessons
    double m_lastLesson = 0;
};
} // namespace game
