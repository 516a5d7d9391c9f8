#pragma once
#include <algorithm>

#include "engine/base/Fields.h"
#include "game/records/FindRecord.h"

namespace game {
class TaskInfoRecorder : public engine::Object {
public:
    int id = 0;
    std::string handlerName;
    double current = 0, goal = 0;
    int completed = 0, rewarded = 0; // flags: 0 or 1
    RECORD(TaskInfoRecorder, id, handlerName, current, goal, completed, rewarded)

    bool IsFinished() const { return rewarded > 0; }
    bool IsCompleteCanReward() const { return completed > 0 && rewarded == 0; }
    void Complete() { current = goal, completed = 1; }
    void ResetData() { current = 0, completed = rewarded = 0; }
};

struct TaskData {
    int dailyTaskCount = 0; // rewards taken today
    std::vector<TaskInfoRecorder> lstDailyTasks;
    RECORD(TaskData, dailyTaskCount, lstDailyTasks)

    void BeginDay()
    {
        lstDailyTasks.clear();
        dailyTaskCount = 0;
    }
    bool IsTasksAllComplete() const
    {
        return std::ranges::all_of(lstDailyTasks, [](const TaskInfoRecorder& task) { return task.completed > 0; });
    }
    void AddTaskCount() { ++dailyTaskCount; }
    TaskInfoRecorder* GetTaskInfo(int id) { return FindRecord(lstDailyTasks, &TaskInfoRecorder::id, id); }
};
} // namespace game
