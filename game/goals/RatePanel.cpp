#include "game/goals/RatePanel.h"

#include "engine/platform/Settings.h"
#include "game/ids/Define.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "services/sdk/RateMgr.h"

namespace game {
using engine::Settings;

constexpr std::string_view SAID_YES = "first_show_rate", FIRST_ANSWER = "key_has_close_rate";

void RatePanel::OnUIInit()
{
    m_BtnOK->onClick.Add({this, &RatePanel::OnClickOK});
    m_BtnCancel->onClick.Add({this, &RatePanel::OnClickClose});
}

void RatePanel::OnPanelOpen(std::string scene)
{
    if (Settings::Has(SAID_YES))
        return CloseSelfPanel();
    m_Scene = std::move(scene);
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
}

void RatePanel::OnClickClose()
{
    HideSelfWithAnim();
    Report(false);
}

void RatePanel::OnClickOK()
{
    Settings::Set(SAID_YES, 1);
    HideSelfWithAnim();
    RateMgr::S().RequestReview();
    Report(true);
}

void RatePanel::Report(bool likes) const
{
    if (m_Scene.empty())
        return;
    const engine::DateTime first = engine::DateTime::Parse(Settings::Text(FIRST_ANSWER));
    if (!first)
        Settings::Set(FIRST_ANSWER, Clock::now().text());
    DataAnalysisMgr::S()
        .ResetEventMap()
        .AddEventParam("p_scene", m_Scene)
        .AddEventParam("p_like", likes)
        .AddEventParam("p_duration", first ? int(Clock::now() - first) : 0)
        .CustomEventDic(Define::EVENT_RATE_STATE, DAPE::ThinkingData);
}
} // namespace game
