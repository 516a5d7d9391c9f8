// GameplayMgr during play. The start sequence is in Start.cpp.
#include "engine/assets/Pack.h"
#include "engine/host/Engine.h"
#include "engine/tween/Tween.h"
#include "framework/core/CustomExtensions.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/data/AudioMgr.h"
#include "framework/data/AutoSaveMgr.h"
#include "framework/data/LanguageTable.h"
#include "framework/data/SaveFile.h"
#include "framework/extras/ui/MsgBox.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/AudioID.h"
#include "game/ids/events/Buildings.h"
#include "game/ids/events/Duel.h"
#include "game/ids/events/Goals.h"
#include "game/ids/panels/Hometown.h"
#include "game/ids/panels/Loading.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/shop/BonusMgr.h"
#include "game/start/Start.h"

namespace game {
// Saving usually fails because the disk is full. With an early warning the player loses minutes, not the whole evening.
void GameplayMgr::WarnAboutFailedSaves()
{
    if (UIMgr::S().FindPanel(Panels::LogoPanel) || UIMgr::S().FindPanel(EngineUI::MsgBoxPanel)) // one message at a time
        return;
    const bool wasReported = std::exchange(m_IsUnsaved, SaveFile::isAnyUnsaved());
    if (wasReported || !m_IsUnsaved)
        return;
    MsgBox{.m_Title = TDLanguageTable::Get("Msg_unsaved"),
           .m_Context = TDLanguageTable::Get("Msg_unsaved_des"),
           .m_UIStyle = MsgBoxUIStyle::S_Title_Context_OK,
           .picture = "Icon_Box"}
        .Show();
}

// Too late for a dialog, so a failed save is reported in the exit code.
void GameplayMgr::OnQuit()
{
    if (!AutoSaveMgr::S().SaveNow())
        engine::Engine::SetFailed();
}

void GameplayMgr::OnGameTimeRecord()
{
    PlayerInfoMgr::SetLastPlayTime();
    PlayerInfoMgr::ResetDailyData();
    WorldInfoMgr::ResetDailyData();
    BattleInfoMgr::UpdateTimedData();
    constexpr double DAY = 86'400, SOON = 60, SURE = 0.1; // seconds; SURE puts the timer safely past midnight
    const double untilMidnight = DAY - (Clock::now() - Clock::now().date());
    if (untilMidnight <= SOON) // the new day starts when the countdown of the daily tasks ends
        Timer::S().Post2Really({this, &GameplayMgr::OnGameTimeRecord}, float(untilMidnight + SURE));
}

void GameplayMgr::OnGamePauseChange(bool isPaused)
{
    if (isPaused)
        return PlayerInfoMgr::SetLastPlayTime();
    PlayerInfoMgr::RecordTimeAway();
    OnGameTimeRecord(); // the date may have changed
    BonusMgr::S().OfferOfflineReward();
}

void GameplayMgr::OnGameFocusChange(bool hasFocus)
{
    if (!hasFocus)
        AutoSaveMgr::S().SaveAll();
}

void GameplayMgr::PlayBGM(std::string_view name, float volume)
{
    constexpr float GAIN = 2; // music is recorded at half the level, which leaves its peaks intact
    m_tune = name.empty() ? AudioID::BGM : name;
    if (engine::Pack::isDownloading && engine::Pack::Find(m_tune, ".ogg").empty())
        Timer::S().Post2Really({this,
                                [this, tune = m_tune, volume] {
                                    if (m_tune == tune)
                                        PlayBGM(tune, volume);
                                }},
                               1);
    else
        AudioMgr::S().SetVolume(AudioMgr::S().PlayBg(m_tune), GAIN * volume);
}

void GameplayMgr::PlayLocationMusic()
{
    constexpr float VOLUME = 0.4f;
    const auto map = std::size_t(WorldInfoMgr::data().mapData.mapIndex);
    const bool isTown = bool(UIMgr::S().FindPanel(Panels::HometownPanel));
    PlayBGM(isTown ? AudioID::BGM_BEACH : AudioID::BGM_MAPS[map < AudioID::BGM_MAPS.size() ? map : 0], VOLUME);
}

// Vibrates when a building is finished, at each level-up and when a duel is won.
void GameplayMgr::SetUpVibration()
{
    constexpr int SHORT = 40, LONG = 100; // milliseconds
    constexpr float RISES = 0.7f;         // seconds
    Listen(Events::OnBuildingUnlock, this, [this] {
        engine::Delay(*this, RISES, {this, [this] { GameBuzz(SHORT); }});
    });
    Listen(Events::OnAddLevel, this, [this] { GameBuzz(SHORT); });
    Listen(Events::OnBattleChestCountUpdate, this, [this](int won) {
        if (won > 0)
            GameBuzz(LONG);
    });
}

void GameplayMgr::GameBuzz(int milliseconds)
{
    if (Clock::unscaled() < m_BuzzLocker)
        return;
    m_BuzzLocker = Clock::unscaled() + 0.1;
    CustomExtensions::DoBuzz(milliseconds);
}
} // namespace game
