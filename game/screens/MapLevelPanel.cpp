#include "game/screens/MapLevelPanel.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "framework/core/EventSystem.h"
#include "framework/data/LanguageTable.h"
#include "framework/data/LocalNumber.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/Define.h"
#include "game/ids/events/Travel.h"
#include "game/ids/panels/Menu.h"
#include "game/records/LongToShortHelper.h"
#include "game/records/Marks.h"
#include "game/records/PackMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/Names.h"
#include "game/upgrades/MapEconomy.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
static int CurrentMap() { return WorldInfoMgr::data().mapData.mapIndex; }
static std::string NewsOf(int map) { return TDLanguageTable::Get(Format("Map_news{0}", map + 1)); }
static Asset<engine::Sprite> PictureOf(int map) { return engine::Assets::Load<engine::Sprite>(PictureOfMap(map)); }

void MapLevelPanelItem::SetItem(int map)
{
    const int current = CurrentMap();
    const bool isNext = map == current + 1 && MapEconomy::S().isMapDone(), isLocked = map > current && !isNext;
    const bool isLastDone = map == Define::MAP_LEVL_MAX && map == current && MapEconomy::S().isMapDone();
    const bool isDone = map < current || isLastDone;
    m_ImgMap->SetSprite(PictureOf(map));
    m_ImgMap->SetMaterial(isLocked ? "Grey" : "");
    m_ImgMap->SetAlpha(isLocked ? 0.6f : 1);
    m_ImgCard->SetColor(engine::ColorNamed(isLocked ? "hole" : isDone ? "#DFF0C4" : "card"));
    m_TxtNumber->SetText(TDLanguageTable::GetFormat("Map_number", map + 1));
    m_TxtName->SetText(NameOfMap(map));
    m_TxtNews->SetText(NewsOf(map));
    m_ObjDone->SetActive(isDone);
    m_ObjProgressRoot->SetActive(map == current && !isDone);
    m_ImgFill->SetFill(MapEconomy::S().shownProgress());
    m_TxtProgress->SetText(LocalPercent(m_ImgFill->fill()));
    m_ObjLockRoot->SetActive(isLocked);
    m_TxtLock->object().SetActive(isLocked);
    if (isLocked)
        m_TxtLock->SetText(TDLanguageTable::GetFormat("Map_locked", NameOfMap(map - 1)));
    m_BtnNext->object().SetActive(isNext);
    m_BtnNext->onClick.Clear();
    m_BtnNext->onClick.Add([] { UIMgr::S().OpenPanel(Panels::MapLevelConfirmPanel); });
}

static void ReportFirstLook()
{
    if (!Marks::Set(Mark::MapPanel))
        return;
    DataAnalysisMgr::S()
        .ResetEventMap()
        .AddEventParam("p_progress_exp", MapEconomy::S().curExp())
        .AddEventParam("p_building_count", MapEconomy::S().GetActiveUnlockBuildingCount())
        .AddEventParam("p_upgrade_count", MapEconomy::S().GetUpgradeCount())
        .CustomEventDic(Define::EVENT_MAP_OPEN, DAPE::ThinkingData);
}

void MapLevelPanel::OnPanelOpen()
{
    for (std::size_t i = 0; i < m_Items.size(); ++i)
        m_Items[i]->SetItem(int(i));
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
    ReportFirstLook();
}

void MapLevelConfirmPanel::OnUIInit()
{
    m_BtnBack->onClick.Add({this, &MapLevelConfirmPanel::HideSelfWithAnim});
    m_BtnGo->onClick.Add([] { Send(Events::OnMapBtnClick); });
}

void MapLevelConfirmPanel::OnPanelOpen()
{
    const int next = std::min(CurrentMap() + 1, Define::MAP_LEVL_MAX);
    m_ImgMap->SetSprite(PictureOf(next));
    m_TxtName->SetText(NameOfMap(next));
    m_TxtNews->SetText(NewsOf(next));
    const std::int64_t coins = PackMgr::S().GetPlayerPackItemCurrent(ItemTypeEnum::Coin);
    m_TxtSure->SetText(coins > 0 ? TDLanguageTable::GetFormat("Map_sure", LongToShortHelper::Long2ShortStr(coins))
                                 : TDLanguageTable::Get("Map_kept"));
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
}
} // namespace game
