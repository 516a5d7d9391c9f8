#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ads/AdLabel.h"
#include "game/ids/panels/Goals.h"
#include "game/records/TaskData.h"

namespace game {
struct TaskItemConf;

// A finished task's reward: the plain amount, or a multiple of it for an ad.
class TaskRewardPanel : public PanelOf<Panels::TaskRewardPanel, DialogPanel> {
    COMPONENT(TaskRewardPanel, DialogPanel, m_TxtTitle, m_TxtPic, m_TxtReward, m_TxtDouble, m_BtnDouble, m_TxtBtnDouble,
              m_ImgReward, m_ImgDouble)
protected:
    void OnUIInit() override;
    void OnPanelOpen(int task) override;
    void OnClickClose() override; // takes the plain amount
    void OnPanelHideComplete() override;
private:
    void OnClickDoubleClaim();

    Ref<engine::Text> m_TxtTitle, m_TxtPic, m_TxtReward, m_TxtDouble;
    Ref<AdLabel> m_TxtBtnDouble;
    Ref<engine::Button> m_BtnDouble;
    Ref<engine::Image> m_ImgReward, m_ImgDouble;
    const TaskItemConf* m_Conf = nullptr;
    Ref<TaskInfoRecorder> m_Data; // gone at midnight
    int m_RewardedRate = 0;       // 0: nothing is chosen yet
};
} // namespace game
