#pragma once
#include <deque>
#include <string>
#include <string_view>

#include "framework/core/Singleton.h"

namespace game {
// Runs commands one after the other, each when the player can walk. In the town they needn't wait for that.
// F7 reads the content anew, F8 opens the log's window, F9 shows where the time goes.
class DebugTools : public TMonoSingleton<DebugTools> {
    COMPONENT(DebugTools, Component)
public:
    static constexpr std::string_view PATH = "[Tools]/DebugTools";

    static void RegisterTypes();        // what only developers see
    static void Start();                // when the game has been started
    void Do(std::string_view commands); // "coins 5000; wait 2; panel ShopPanel"
    bool isDone() const;                // and what they have opened has come
    std::string next() const;           // that still waits; "" for none
protected:
    void OnFrame(float seconds) override;
private:
    static constexpr double SHOWN = 1; // seconds, until a panel has opened

    bool isBusy() const; // with the last one
    std::deque<std::string> m_Waiting;
    bool m_HasBegun = false;
    double m_Until = 0; // unscaled seconds
};
} // namespace game
