#pragma once
#include "engine/base/Fields.h"
#include "game/records/FindRecord.h"

namespace game {
class TaskInfoRecorder : public engine::Object {
public:
    int id = 0;
    std::string handlerName;
    double current = 0, goal = 0;
    int completed = 0, rewarded = 0; // 1 once it is
    RECORD(TaskInfoRecorder, id, handlerName, current, goal, completed, rewarded)

    bool IsFinished() const { return rewarded > 0; }
    bool IsCompleteCanReward() const { return completed > 0 && rewarded == 0; }
};

struct TaskData {
    int dailyTaskCount = 0; // rewards taken today
    std::vector<TaskInfoRecorder> lstDailyTasks;
    RECORD(TaskData, dailyTaskCount, lstDailyTasks)

    TaskInfoRecorder* GetTaskInfo(int id) { return FindRecord(lstDailyTasks, &TaskInfoRecorder::id, id); }
};
} // namespace game
