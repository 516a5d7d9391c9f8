#include "tools/balance/Plan.h"

#include <stdexcept>

#include "tools/balance/JsonFile.h"

namespace balance {
namespace {
// The simulated player sells at quays and throws nothing away.
bool isUsedByPlayer(const Site& site) { return site.kind != "truck" && site.kind != "recycle"; }
} // namespace

const Site& Plan::site(int id) const
{
    for (const Site& site : sites)
        if (site.id == id)
            return site;
    throw std::out_of_range("no building " + std::to_string(id));
}

Plan ReadPlan(int map)
{
    Plan plan = ReadFile<Plan>("tools/balance/plan.json");
    plan.layout = std::make_shared<IslandLayout>(map);
    std::erase_if(plan.sites, [&](const Site& site) { return !isUsedByPlayer(site) || !plan.layout->has(site.id); });
    for (Site& site : plan.sites) {
        const Spot& spot = plan.layout->spot(site.id);
        site.at = spot.at;
        site.entrance = spot.entrance;
        site.exit = spot.exit;
    }
    return plan;
}
} // namespace balance
