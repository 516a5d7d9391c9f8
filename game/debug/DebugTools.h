#pragma once
#include <deque>
#include <string>
#include <string_view>

#include "framework/core/Singleton.h"

namespace game {
// Runs commands one after the other, each as soon as the player can walk, or at once in the town. F7 reloads the
// content, F8 opens the log window, F9 shows the profiler.
class DebugTools : public TMonoSingleton<DebugTools> {
    COMPONENT(DebugTools, Component)
public:
    static constexpr std::string_view PATH = "[Tools]/DebugTools";

    static void RegisterTypes();        // for components that only developers see
    static void Start();                // after the game has been started
    void Do(std::string_view commands); // "coins 5000; wait 2; panel ShopPanel"
    bool isDone() const;                // all commands have run, and the panels that they opened are visible
    std::string next() const;           // the next waiting command; "" for none
protected:
    void OnFrame(float seconds) override;
private:
    static constexpr double OPENING_SECONDS = 1; // until a panel has opened

    bool isBusy() const; // the last command hasn't finished
    std::deque<std::string> m_Waiting;
    bool m_HasBegun = false;
    double m_Until = 0; // unscaled seconds
};
} // namespace game
