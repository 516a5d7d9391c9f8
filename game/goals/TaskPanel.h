#pragma once
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
struct TaskItemConf;

// A task with its bar and the button that claims its reward.
class TaskPanelItem : public Component {
    COMPONENT(TaskPanelItem, Component, m_Card, m_ImgIconDes, m_TxtDesc, m_TxtProgress, m_ImgFill, m_BtnComplete,
              m_TxtReward, m_ObjFinish)
public:
    void SetInfo(const TaskItemConf& task);
    void UpdateInfo();
private:
    const TaskItemConf* m_Conf = nullptr; // in the catalogue, which is never reloaded
    Ref<engine::Image> m_Card, m_ImgIconDes, m_ImgFill;
    Ref<engine::Text> m_TxtDesc, m_TxtProgress, m_TxtReward;
    Ref<engine::Button> m_BtnComplete;
    Ref<SceneObject> m_ObjFinish;
};

// Today's tasks, and the time left for them.
class TaskPanel : public DialogPanel {
    COMPONENT(TaskPanel, DialogPanel, m_TxtTime, m_DailyBaseGroup, m_DailyExtraGroup, m_ItemBase)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
private:
    void ShowTasks();
    void OnTimerTick();

    Ref<engine::Text> m_TxtTime;
    Ref<SceneObject> m_DailyBaseGroup, m_DailyExtraGroup;
    Asset<engine::Template> m_ItemBase;
    std::vector<Ref<TaskPanelItem>> m_Items;
};
} // namespace game
