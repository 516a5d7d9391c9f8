#include "game/ui/GamingPanelParts.h"

#include "engine/ui/UiTweens.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/ui/UIMgr.h"
#include "game/core/Define.h"
#include "game/core/EventID.h"
#include "game/core/GameCamMgr.h"
#include "game/core/GameLevelMgr.h"
#include "game/core/LongToShortHelper.h"
#include "game/core/PackMgr.h"
#include "game/core/PlayerInfoMgr.h"
#include "game/core/UIID.h"
#include "game/tables/ItemTables.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void PackItemCounter::Init(ItemTypeEnum type)
{
    m_Type = type;
    object().SetActive(false);
}

void PackItemCounter::UpdatePackPropData()
{
    const PackItemData* const pack = PackMgr::S().GetPlayerPackItemData();
    const int count = pack ? pack->GetUnstackCountByType(m_Type) : 0;
    if (std::exchange(m_count, count) == count)
        return;
    object().SetActive(count > 0);
    m_ImgIcon->SetSprite(TDItemConfTable::GetItemIcon(m_Type)); // another one on each map
    m_TxtNum->SetText(LongToShortHelper::Long2ShortStr(count));
    m_TxtNum->object().SetLocalScale(1.3f);
    engine::ScaleTo(m_TxtNum->object(), 1, 0.2f);
}

void GamingPanel_Level::OnCreate()
{
    m_BtnRewrad->onClick.Add([] { UIMgr::S().OpenPanel(UIID::LevelUpPanel); });
    for (const EventID change : {EventID::OnAddLevel, EventID::OnUpdateLevelProcess})
        Listen(change, this, &GamingPanel_Level::UpdateUI);
    m_ImgFill->SetFill(0);
    UpdateUI();
}

void GamingPanel_Level::UpdateUI()
{
    const bool isComplete = GameLevelMgr::S().IsLevelComplete();
    m_TxtLv->Set("{0}", PlayerInfoMgr::data().gameLevel + 1);
    m_ObjFill->SetActive(!isComplete);
    m_ObjReward->SetActive(isComplete);
    engine::FillTo(m_ImgFill, GameLevelMgr::S().GetProcess(), 1);
    Send(EngineEventID::OnPanelUpdate);
}

void GamingZoomingItem::OnCreate()
{
    m_BtnZoom->onClick.Add({this, &GamingZoomingItem::OnClickZoom});
    UpdateUI();
}

void GamingZoomingItem::UpdateUI()
{
    constexpr int FAR = 1;
    const bool isFar = GameCamMgr::S().zoomIndex() == FAR;
    m_ImgIn->SetActive(isFar);
    m_ImgOut->SetActive(!isFar);
}

// Of many taps in a row only the last one is reported.
void GamingZoomingItem::OnClickZoom()
{
    constexpr float DECIDED = 30;
    GameCamMgr::S().SwitchDis();
    UpdateUI();
    Timer::S().Cancel(m_Timer);
    m_Timer = Timer::S().Post2Really({this,
                                      [] {
                                          DataAnalysisMgr::S().SetUserProp(Define::PROP_ZOOM_LEVEL, DAPE::ThinkingData,
                                                                           GameCamMgr::S().zoomIndex());
                                      }},
                                     DECIDED);
}
} // namespace game
