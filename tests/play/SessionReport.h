#pragma once
#include <map>
#include <string>
#include <vector>

#include "tests/play/RealIsland.h"
#include "tools/balance/Player.h"

namespace game {
// Records a long play session: purchases, news, goals on the screen, and income by source. Writes them as a text and as
// a chart.
class SessionReport {
public:
    SessionReport(const balance::Plan& plan, const RealIsland& island, const balance::Player& player);

    void Update();                             // after each action
    void Write(const std::string& path) const; // PATH.txt and PATH.svg
private:
    struct Sample {
        double at;
        std::map<std::string, std::int64_t> sums; // by source
    };
    void Note(const std::string& line, double at);
    std::string Chart() const;

    const balance::Plan& m_plan;
    const RealIsland& m_island;
    const balance::Player& m_player;
    double m_begin;
    std::size_t m_purchases = 0, m_news = 0, m_visits = 0;
    std::string m_goal;             // on the screen
    std::map<int, double> m_opened; // when each building was opened
    std::vector<std::string> m_lines;
    std::vector<Sample> m_samples;
};
} // namespace game
