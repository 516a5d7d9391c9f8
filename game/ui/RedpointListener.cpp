#include "game/ui/RedpointListener.h"

#include <algorithm>

#include "framework/core/EventSystem.h"
#include "game/core/WorldInfoMgr.h"

namespace game {
static bool hasTaskReward()
{
    return std::ranges::any_of(WorldInfoMgr::data().taskData.lstDailyTasks, &TaskInfoRecorder::IsCompleteCanReward);
}

static bool isManagerUpable()
{
    return std::ranges::any_of(WorldInfoMgr::data().employeeData.lstMgrData, &ManagerInfoRecorder::IsUpable);
}

void RedpointListener::RegisterAll()
{
    using Components = engine::Classes<Component>;
    Components::AddAs<RedpointListener>("RedpointListener_Task", &hasTaskReward);
    Components::AddAs<RedpointListener>("RedpointListener_Manager", &isManagerUpable);
}

void RedpointListener::OnCreate()
{
    for (const EventID event : m_EvtIDs)
        Listen(event, this, &RedpointListener::CheckState);
}

void RedpointListener::CheckState() { m_ImgRedpoint->SetActive(m_isReady()); }
} // namespace game
