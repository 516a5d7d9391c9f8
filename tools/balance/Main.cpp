#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <sstream>
#include <utility>

#include "engine/base/Json.h"
#include "game/core/Define.h"
#include "game/tables/GameTables.h"
#include "game/tables/TableCheck.h"
#include "tools/balance/Player.h"

using namespace balance;

static std::string Clock(double seconds)
{
    char text[32];
    std::snprintf(text, sizeof text, "%d:%02d:%02d", int(seconds) / 3600, int(seconds) / 60 % 60, int(seconds) % 60);
    return text;
}

static std::string FileText(const std::string& path)
{
    std::ifstream file(path);
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

// For each half hour: the longest wait between two purchases, and how long all that was bought takes to pay for itself
// by what it has added to the income.
static void PrintHalfHours(const std::vector<Purchase>& purchases)
{
    double before = 0, incomeBefore = 0;
    for (auto first = purchases.begin(); first != purchases.end();) {
        const int half = int(first->at / 1800);
        double longest = 0, spent = 0;
        auto last = first;
        for (; last != purchases.end() && int(last->at / 1800) == half; ++last) {
            longest = std::max(longest, last->at - std::exchange(before, last->at));
            spent += double(last->price);
        }
        const double income = std::prev(last)->income;
        std::printf("from %s: %3d purchases, longest wait %s, paid back in %3.0f minutes\n", Clock(half * 1800).c_str(),
                    int(last - first), Clock(longest).c_str(), spent / (income - std::exchange(incomeBefore, income)));
        first = last;
    }
}

// tidewood-balance [MAP]: checks the tables, plays the economy of a map and prints what is bought when.
int main(int count, char** values)
{
    const int map = count > 1 ? std::atoi(values[1]) : 0;
    const int goal = game::Define::MAP_EXP_MAX.at(std::size_t(map));
    game::LoadGameTables(
        [](std::string_view name) { return FileText("content/config/" + std::string(name) + ".txt"); });
    const std::vector<std::string> faults = game::CheckTables();
    for (const std::string& fault : faults)
        std::fprintf(stderr, "%s\n", fault.c_str());
    Plan plan;
    if (!faults.empty() || !engine::ReadJson(FileText("tools/balance/plan.json"), plan))
        return 1;

    Player player(plan, map);
    player.PlayOpening();
    player.PlayUntil(goal, 24 * 3600);

    std::printf("%s first sale\n", Clock(player.firstSale()).c_str());
    for (const Purchase& bought : player.purchases())
        std::printf("%s %10lld  %-30s %9.0f a minute %5.1f%%\n", Clock(bought.at).c_str(), (long long)bought.price,
                    bought.what.c_str(), bought.income, 100.0 * bought.experience / goal);
    PrintHalfHours(player.purchases());
    const bool isFinished = player.harbour().experience() >= goal;
    std::printf("map %d %s after %s\n", map, isFinished ? "finished" : "NOT finished",
                Clock(player.harbour().time()).c_str());
    return isFinished ? 0 : 1;
}
