#pragma once
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
struct TaskItemConf {
    int uid = 0;      // unique among all tasks
    std::string icon; // a sprite
    std::string handlerName;
    std::string desc; // language key; {0} is the goal
    std::string goalInfo;
    ItemTypeEnum rewardType = ItemTypeEnum::Gem;
    std::int64_t rewardAmount = 0;
    int rewardMaxRate = 2; // with an ad
    RECORD(TaskItemConf, uid, icon, handlerName, desc, goalInfo, rewardType, rewardAmount, rewardMaxRate)
};

// A chain: its tasks follow one another, and the count carries over.
struct GroupTaskItemConf {
    std::vector<TaskItemConf> groupTasks;
    RECORD(GroupTaskItemConf, groupTasks)
};

// The daily tasks, from content/config/TaskItemConfig.json.
struct TaskItemSO {
    std::vector<GroupTaskItemConf> dailyTasks;
    std::vector<TaskItemConf> extraDailyTasks;
    RECORD(TaskItemSO, dailyTasks, extraDailyTasks)
};
} // namespace game
