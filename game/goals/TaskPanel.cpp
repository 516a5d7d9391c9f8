#include "game/goals/TaskPanel.h"

#include "engine/assets/Assets.h"
#include "framework/core/DateFormatHelper.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/UIMgr.h"
#include "game/goals/TaskMgr.h"
#include "game/ids/events/Game.h"
#include "game/ids/events/Goals.h"
#include "game/ids/panels/Goals.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void TaskPanelItem::SetInfo(const TaskItemConf& task)
{
    m_Conf = &task;
    m_ImgIconDes->SetSprite(engine::Assets::Load<engine::Sprite>(task.icon));
    m_TxtDesc->SetText(TDLanguageTable::GetFormat(task.desc, TaskMgr::RecordTask(task).goal));
    m_TxtReward->SetText(TaskMgr::TextOf(task.rewardType, task.rewardAmount));
    m_BtnComplete->onClick.Add({this, [this] { UIMgr::S().OpenPanel(Panels::TaskRewardPanel, m_Conf->uid); }});
    UpdateInfo();
}

void TaskPanelItem::UpdateInfo()
{
    const TaskInfoRecorder& task = TaskMgr::RecordTask(*m_Conf);
    m_TxtProgress->Set("{0}/{1}", task.current, task.goal);
    m_ImgFill->SetFill(float(task.current / task.goal));
    m_ImgFill->SetColor(engine::ColorNamed(task.completed > 0 ? "go" : "calm"));
    m_Card->SetColor(engine::ColorNamed(task.IsFinished() ? "#E9EFD9" : "card"));
    m_BtnComplete->object().SetActive(!task.IsFinished());
    m_BtnComplete->SetInteractable(task.IsCompleteCanReward());
    m_ObjFinish->SetActive(task.IsFinished());
}

void TaskPanel::OnUIInit()
{
    ShowTasks();
    Timer::S().Post2Really({this, &TaskPanel::OnTimerTick}, 1, -1);
    OnTimerTick();
}

void TaskPanel::OnOpen()
{
    RegisterEvent(Events::OnNewDay, &TaskPanel::HideSelfWithAnim);
    RegisterEvent(Events::OnTaskRewarded, &TaskPanel::ShowTasks);
    RegisterEvent(Events::OnTaskHandled, [this] {
        for (const Ref<TaskPanelItem>& item : m_Items)
            item->UpdateInfo();
    });
}

void TaskPanel::OnPanelOpen() { DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData); }

// Claiming a reward reveals the next task of the chain.
void TaskPanel::ShowTasks()
{
    for (const Ref<TaskPanelItem>& item : m_Items)
        item->object().Destroy();
    m_Items.clear();
    const auto add = [this](const TaskItemConf& task, const Ref<SceneObject>& group) {
        m_Items.push_back(Instantiate(m_ItemBase, group).Find<TaskPanelItem>());
        m_Items.back()->SetInfo(task);
    };
    for (const TaskItemConf* const task : TaskMgr::S().currentDailys())
        add(*task, m_DailyBaseGroup);
    for (const TaskItemConf& task : TaskMgr::S().currentExtraDailys())
        add(task, m_DailyExtraGroup);
}

void TaskPanel::OnTimerTick()
{
    constexpr int DAY = 24 * 60 * 60;
    const int left = DAY - int(Clock::now() - Clock::now().date());
    m_TxtTime->SetText(TDLanguageTable::GetFormat("Task_refreshdes", DateFormatHelper::FormatTime(left, true)));
}
} // namespace game
