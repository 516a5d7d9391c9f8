#pragma once
#include <optional>
#include <string>
#include <vector>

#include "tools/balance/Story.h"

namespace balance {
// One thing that the play of an island should be: what was reached, and between which limits all of it should lie. Whoever
// judges a play or looks for prices goes by these entries; no limit stands anywhere else.
struct Aim {
    std::string name;
    std::vector<double> reached;
    std::optional<double> least, most;
    RECORD(Aim, name, reached, least, most)

    bool isMet() const;
    std::string text() const; // with the worst of what was reached
};
std::vector<Aim> AimsOf(const Story& story);
std::vector<Aim> AimsOfFirstMinutes(const Story& story); // of a play that ends early

// How many steps of each upgrade paid for themselves only after its next level was bought.
std::map<game::UpgradeId, int> LateSteps(const std::vector<Purchase>& purchases);
} // namespace balance
