#include "tools/balance/Aims.h"

#include <algorithm>
#include <limits>

namespace balance {
namespace {
constexpr double MINUTE = 60, HOUR = 3600;

double FirstAt(const std::vector<Purchase>& purchases, std::string_view what)
{
    const auto found = std::ranges::find_if(
        purchases, [what](const Purchase& bought) { return bought.what.find(what) != std::string::npos; });
    return found == purchases.end() ? std::numeric_limits<double>::infinity() : found->at;
}

double LongestWait(const std::vector<Purchase>& purchases, double until)
{
    double longest = 0, before = 0;
    for (const Purchase& bought : purchases) {
        longest = std::max(longest, std::min(bought.at, until) - before);
        before = std::min(bought.at, until);
    }
    return longest;
}
} // namespace

std::vector<Round> RoundsOf(const std::vector<Purchase>& purchases)
{
    std::vector<Round> rounds;
    for (auto first = purchases.begin(); first != purchases.end();) {
        const auto isDearer = [first](const Purchase& bought) { return bought.price >= 3 * first->price; };
        auto next = std::find_if(first, purchases.end(), isDearer);
        if (std::none_of(next, purchases.end(), [next](auto& bought) { return bought.price >= 3 * next->price; }))
            next = purchases.end(); // the last round takes what would be left over
        const Purchase& end = next == purchases.end() ? purchases.back() : *next;
        double spent = 0;
        for (auto bought = first; bought != next; ++bought)
            spent += double(bought->price);
        const double gain = std::max(end.income - first->income, 1.0);
        rounds.push_back({first->at, (end.at - first->at) / MINUTE, spent / gain, int(next - first)});
        first = next;
    }
    return rounds;
}

std::vector<std::string> MissedAims(const Player& player, int goal)
{
    const std::vector<Purchase>& purchases = player.purchases();
    const double end = player.harbour().time();
    std::vector<std::string> missed;
    const auto aim = [&missed](bool isReached, const char* what) {
        if (!isReached)
            missed.emplace_back(what);
    };
    aim(player.firstSale() < 1.25 * MINUTE, "the first sale after a minute");
    aim(FirstAt(purchases, "Peeling Mill") < 3.25 * MINUTE, "the first factory after 3 minutes");
    aim(FirstAt(purchases, "helper") < 5.25 * MINUTE, "the first worker after 5 minutes");
    aim(LongestWait(purchases, 30 * MINUTE) <= 2 * MINUTE, "something new every 2 minutes in the first half hour");
    aim(player.harbour().experience() >= goal, "the map can be finished");
    aim(end > 6 * HOUR && end < 10 * HOUR, "the map finished after 6 to 10 hours");
    const std::vector<Round> rounds = RoundsOf(purchases);
    const auto areLate = [](const Round& round, const Round& next) { return round.isLate() && next.isLate(); };
    aim(std::ranges::adjacent_find(rounds, areLate) == rounds.end(), "upgrades that pay back before the next round");
    return missed;
}
} // namespace balance
