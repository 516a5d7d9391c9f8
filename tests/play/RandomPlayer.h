#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "tests/play/Newcomer.h"
#include "tests/play/PanelSamples.h"
#include "tests/play/PaymentChecker.h"
#include "tests/play/PurchaseTracker.h"
#include "tests/play/TestRandom.h"

namespace game {
// A monkey test. It taps buttons and other points of the screen, once or twice, switches ads and the store on and off,
// and lets the phone sleep. Each round ends on the island, where the player must be able to walk. Failures include the
// recent actions.
class RandomPlayer {
public:
    explicit RandomPlayer(std::uint32_t seed) : m_random(seed) {}

    void PlayRound();
    std::string RecentActions() const { return m_payments.RecentActions(); }
private:
    void Record(const std::string& action);
    void FollowTutorial(); // roughly
    void GiveMoney();      // gems, tokens and a random number of coins
    void OpenAnotherPanel();
    const PanelSample& ChoosePanel(); // no panel repeats before all were opened
    void TravelSomewhere();           // to town, into a duel, to the next island, to the store
    bool TapOn(std::string_view path);
    void DoRandomAction();
    void ReturnToIsland(); // closes everything that is open
    void CheckWalking();

    void TapRandomButton();
    void TapNextButton(); // taps the buttons of the top panel in turn
    void TapRandomPoint() { Tap(RandomPoint(), 1); }
    void Tap(Vec2 point, int times);
    void Drag();
    void PressBack();
    void GoToRandomBuilding();
    void Walk();
    void Sleep();
    void SleepPastMidnight();
    void SleepFor(double seconds);
    void ChangeFocus();
    void ChangeSize();
    void ChangeServices(); // how ads and the store respond
    Vec2 RandomPoint();

    TestRandom m_random;
    std::deque<std::string> m_recentActions;
    PaymentChecker m_payments{m_recentActions};
    PurchaseTracker m_purchases;
    Newcomer m_newcomer{[this](Vec2 point) { Tap(point, m_random.OneIn(3) ? 2 : 1); }}; // follows the lessons
    std::vector<PanelSample> m_panels;                                                  // of this island
    std::size_t m_nextPanel = 0;
    std::map<int, std::size_t> m_nextButtons; // by panel
    int m_island = -1;
    double m_lastBackPress = -100;
    int m_finishedLessons = 0;
    double m_lastLessonTime = 0;
};
} // namespace game
