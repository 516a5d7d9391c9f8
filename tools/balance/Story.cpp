#include "tools/balance/Story.h"

#include <algorithm>
#include <cstdlib>

#include "game/ids/Define.h"
#include "tools/balance/ModelBody.h"

namespace balance {
using game::Define;

template <class T> static std::vector<T> Since(double arrival, std::vector<T> things)
{
    for (T& thing : things)
        thing.at -= arrival;
    return things;
}

Story StoryOf(const Player& player, const Body& body, double arrival)
{
    Story story;
    story.map = body.map();
    story.looksIn = player.looksIn();
    story.seconds = body.time() - arrival;
    story.firstSale = player.firstSale();
    story.done = double(body.experience()) / Define::MAP_EXP_MAX[std::size_t(body.map())];
    story.workShare = double(body.gifts().earned) / double(std::max<std::int64_t>(body.earned(), 1));
    story.purchases = Since(arrival, player.purchases());
    story.news = Since(arrival, player.news());
    story.looks = Since(arrival, player.looks());
    story.goals = Since(arrival, player.goals());
    story.promises = Since(arrival, player.promises());
    story.rests = Since(arrival, player.rests());
    return story;
}

// Plays the tutorial on the first island.
static void Begin(Player& player, ModelBody& body, double later = 0)
{
    if (body.map() == 0)
        player.PlayOpening();
    body.Wait(later);
    if (const char* const adverts = std::getenv("ADVERTS"))
        body.Watch(std::atoi(adverts));
}

static std::vector<Purchase> PlayFirstOn(int map)
{
    constexpr double FIRST = 1800;
    const Plan plan = ReadPlan(map);
    ModelBody body(plan, map);
    Player player(plan, body);
    player.Hurry();
    if (map == 0)
        player.PlayOpening();
    player.PlayUntil(Define::MAP_EXP_MAX.at(std::size_t(map)), FIRST);
    return player.purchases();
}

// Cached, since the result is always the same.
static const std::vector<Purchase>& FirstOn(int map)
{
    static std::map<int, std::vector<Purchase>> known;
    if (const auto found = known.find(map); found != known.end())
        return found->second;
    return known[map] = PlayFirstOn(map);
}

Story PlayInModel(const Plan& plan, int map, Way way, double later)
{
    ModelBody body(plan, map);
    Player player(plan, body);
    if (way != Way::Thorough)
        player.Hurry();
    if (way == Way::Looks)
        player.LookIn();
    Begin(player, body, later);
    player.PlayUntil(Define::MAP_EXP_MAX.at(std::size_t(map)), 24 * 3600);
    Story story = StoryOf(player, body, 0);
    story.truckRates = {body.truckRates().first, body.truckRates().second};
    if (map > 0)
        story.before = FirstOn(map - 1);
    return story;
}

std::vector<ManagersWorth> WorthOfManagers(const Plan& plan, int map)
{
    ModelBody body(plan, map);
    Player player(plan, body);
    player.Hurry();
    Begin(player, body);
    std::vector<ManagersWorth> worth;
    for (const double done : {0.4, 0.65, 0.9}) {
        player.PlayUntil(int(Define::MAP_EXP_MAX.at(std::size_t(map)) * done), 24 * 3600);
        for (const Site& site : plan.sites)
            if ((site.kind == "store" || site.kind == "factory") && body.isOpen(site.id))
                worth.push_back({done,
                                 site.name,
                                 {player.GainByManager(site.id, 1), player.GainByManager(site.id, 3),
                                  player.GainByManager(site.id, 8)}});
    }
    return worth;
}
} // namespace balance
