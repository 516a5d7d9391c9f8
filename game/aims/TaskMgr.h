#pragma once
#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/aims/TaskItemSO.h"
#include "game/records/TaskData.h"

namespace game {
// The daily tasks: one of each chain at a time, and the extra ones. It counts what the player does, and pays.
class TaskMgr : public TSingleton<TaskMgr> {
public:
    void OnSingletonInit() override;

    std::vector<const TaskItemConf*> currentDailys(); // of each chain; a finished chain keeps its last one
    const std::vector<TaskItemConf>& currentExtraDailys() const { return m_DataSO.extraDailyTasks; }
    static bool isHandler(std::string_view name); // does anybody count for it
    bool IsExtraTask(int id) const;
    const TaskItemConf* FindTask(int id) const;                        // null for an unknown one
    static TaskInfoRecorder& RecordTask(const TaskItemConf& task);     // today's, made at its first use
    static std::string TextOf(ItemTypeEnum type, std::int64_t amount); // with its picture

    // Pays so many times the amount. False, and nothing happens, for one that isn't complete or was paid.
    bool GetReward(const TaskItemConf& task, TaskInfoRecorder& record, int rate);
    static void SetCurrent(TaskInfoRecorder& record, double count); // so far in all; it may be complete then
private:
    void BeginDay();
    void LoadCurrentDailys();
    Routine PayForEarlierDays(); // as soon as he sees it
    std::vector<const TaskItemConf*> EarnedBy(const TaskInfoRecorder& finished) const;
    static bool canBeDone(const GroupTaskItemConf& chain);
    void AddToTasks(std::string_view handler, double count); // to those of its class
    static void AddCurrent(TaskInfoRecorder& record, double count);

    TaskItemSO m_DataSO;
};
} // namespace game
