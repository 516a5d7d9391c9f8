#pragma once
#include <string>
#include <vector>

#include "game/ids/EventID.h"
#include "game/ids/Ids.h"
#include "game/tables/RowGroups.h"

namespace game {
// A level of a hometown lane. Row k of a lane, from 0, has the price of the step from level k to k + 1, and what level
// k produces.
struct TDHometownConf {
    int id = 0;
    int group = 0;                // the lane
    std::string upgradeCostType;  // "1|1000"
    std::string upgradeCostValue; // "5000|200"
    int gemPord = 0;              // gems per hour
    int gemMaxLimit = 0;          // gems it can store
    ROW(TDHometownConf, id, group, upgradeCostType, upgradeCostValue, gemPord, gemMaxLimit)

    std::vector<int> upgradeCostTypes;
    std::vector<std::int64_t> upgradeCostValues;
    void Reset();
};
struct TDHometownConfTable : Table<TDHometownConf> {
    static const std::map<int, std::vector<const TDHometownConf*>>& GetUpgradeDict() // all lanes
    {
        return RowGroups<&TDHometownConf::group>();
    }
    static std::span<const TDHometownConf* const> GetHometownConfsByUpgradeId(int lane)
    {
        return RowsWith<&TDHometownConf::group>(lane);
    }
};

enum class GoalKind {
    None, // invalid row
    Building,
    Upgrade,
    Duel,
    Event // how often its event happens
};

// A goal. Goals are offered in the order of their orderId, whose thousands are the map that they are meant for.
struct TDGuideMission {
    int id = 0, orderId = 0;
    std::string preMissionIds; // "3;4"
    std::string handler;
    EventID eventId{};
    std::string eventPara; // "1001", for an upgrade "1002;1001"
    int target = 0;
    std::string missionDes; // language key; {0} is the target, {1} the building
    std::string iconName;   // by map, like the icons of items
    std::string rewardType; // Coin or Gem
    int rewardNum = 0;
    ROW(TDGuideMission, id, orderId, preMissionIds, handler, eventId, eventPara, target, missionDes, iconName,
        rewardType, rewardNum)

    int map() const { return orderId / 1000; }

    std::vector<int> PreLstIds; // must be completed first
    GoalKind kind{};
    UpgradeId upgrade{};
    BuildingId building{}; // the one to build or upgrade
    void Reset();
};
using TDGuideMissionTable = Table<TDGuideMission>;
} // namespace game
