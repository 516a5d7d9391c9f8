#include "game/screens/Finale.h"

#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/data/AudioMgr.h"
#include "framework/data/LanguageTable.h"
#include "framework/shelf/ui/MsgBox.h"
#include "framework/ui/UIMgr.h"
#include "game/adverts/AdsPlayMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/guests/CustomerMgr.h"
#include "game/ids/AudioID.h"
#include "game/ids/Define.h"
#include "game/ids/events/Aims.h"
#include "game/ids/events/Buildings.h"
#include "game/ids/events/Game.h"
#include "game/ids/events/Guide.h"
#include "game/ids/events/Trade.h"
#include "game/ids/panels/Guide.h"
#include "game/ids/panels/Menu.h"
#include "game/records/GuideProgress.h"
#include "game/records/LongToShortHelper.h"
#include "game/records/Marks.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/Names.h"
#include "game/upgrades/MapEconomy.h"

namespace game {
static Deeds& Done() { return PlayerInfoMgr::data().deeds; }

void Finale::OnSingletonInit()
{
    Listen(Events::OnVehicleGo, this, [] { ++Done().loads; });
    Listen(Events::OnGuideChopOver, this, [] { ++Done().trees; });
    Listen(Events::OnBuildingUnlock, this, [] { ++Done().houses; });
    Timer::S().Post2Really([](int) { ++Done().minutes; }, 60, -1);
    Listen({Events::OnMapExpUpdated, Events::OnGameLoaded}, this, &Finale::Look);
}

void Finale::Look()
{
    const int map = WorldInfoMgr::data().mapData.mapIndex;
    if (MapEconomy::S().isMapDone() && GuideProgress::isOpen(Feature::Everything) &&
        Marks::Set(Mark::Finished, std::to_string(map)))
        Celebrate(map);
}

static bool isCalm() { return AdsPlayMgr::isMainScreenOnTop() && !GameCamMgr::S().isCamMoved(); }

Routine Finale::Celebrate(int map)
{
    constexpr int MAYOR = 2;
    constexpr float REST = 1, CHEER = 2.5f; // seconds
    do {
        co_await engine::Until(&isCalm);
        co_await engine::RealSeconds(REST);
    } while (!isCalm());
    if (WorldInfoMgr::data().mapData.mapIndex != map)
        co_return;
    AudioMgr::S().PlaySound(AudioID::AUDIO_BOATARRIVE);
    AudioMgr::S().PlaySound(AudioID::CROWD_CHEER);
    CustomerMgr::S().GreetNewcomer(FarmMgr::S().TrsPlayer()->position());
    co_await engine::RealSeconds(CHEER);
    const bool isLast = map == Define::MAP_LEVL_MAX;
    UIMgr::S().OpenTopPanel(Panels::GuideTalkPanel, isLast ? "Finale_all" : "Finale_island", MAYOR, 0, 0.0f);
    co_await engine::Until([] { return bool(UIMgr::S().FindPanel(Panels::GuideTalkPanel)); });
    co_await engine::Until([] { return !UIMgr::S().FindPanel(Panels::GuideTalkPanel); });
    isLast ? TellDeeds() : UIMgr::S().OpenPanel(Panels::MapLevelPanel);
}

void Finale::TellDeeds()
{
    const auto shortly = [](int count) { return LongToShortHelper::Long2ShortStr(count); };
    AudioMgr::S().PlaySound(AudioID::AUDIO_WIN);
    MsgBox{.m_Title = TDLanguageTable::Get("Finale_title"),
           .m_Context = TDLanguageTable::GetFormat("Finale_deeds", shortly(Done().minutes / 60), shortly(Done().loads),
                                                   shortly(Done().trees), shortly(Done().houses)),
           .m_UIStyle = MsgBoxUIStyle::S_Title_Context_OK,
           .picture = "ui_boat"}
        .Show();
}
} // namespace game
