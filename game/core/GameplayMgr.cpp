#include "game/core/GameplayMgr.h"

#include "framework/core/CustomExtensions.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/data/AudioMgr.h"
#include "framework/ui/SoundButton.h"
#include "game/core/AudioID.h"
#include "game/core/FarmMgr.h"
#include "game/core/PlayerInfoMgr.h"
#include "game/core/StartSteps.h"
#include "game/core/WorldInfoMgr.h"

namespace game {
GameplayMgr::GameplayMgr() = default;
GameplayMgr::~GameplayMgr() = default;

void GameplayMgr::InitGameplay()
{
    constexpr float SECONDS = 60;
    m_PlayInfoMgr = std::make_unique<PlayerInfoMgr>();
    m_CachedOfflineSec = PlayerInfoMgr::SecondsAway();
    StartSteps::Run(StartStep::Purchases);
    InitAudio();
    Listen(EngineEventID::OnApplicationPauseChange, this, &GameplayMgr::OnGamePauseChange);
    Listen(EngineEventID::OnApplicationFocusChange, this, &GameplayMgr::OnGameFocusChange);
    StartSteps::Run(StartStep::WorldSigns);
    FarmMgr::S().Init();
    StartSteps::Run(StartStep::Ads);
    OnGameTimeRecord();
    Timer::S().Post2Really({this, &GameplayMgr::OnGameTimeRecord}, SECONDS, -1);
}

void GameplayMgr::InitAudio()
{
    PlayBGM(AudioID::BGM_WAVE, 0.4f);
    SoundButton::s_defaultClickSound = AudioID::BTN;
    AudioMgr::S().SetSound3dDistance(0, 15);
}

void GameplayMgr::PlayBGM(std::string_view name, float volume)
{
    AudioMgr::S().SetVolume(AudioMgr::S().PlayBg(name.empty() ? AudioID::BGM : name), volume);
}

void GameplayMgr::OnGameTimeRecord()
{
    PlayerInfoMgr::SetLastPlayTime();
    PlayerInfoMgr::ResetDailyData();
    WorldInfoMgr::ResetDailyData();
}

void GameplayMgr::OnGamePauseChange(const Args& args)
{
    if (args.Bool(0))
        return;
    m_CachedOfflineSec = PlayerInfoMgr::SecondsAway();
    PlayerInfoMgr::SetLastPlayTime();
}

void GameplayMgr::OnGameFocusChange(const Args& args)
{
    if (!args.Bool(0))
        PlayerInfoMgr::Save();
}

std::int64_t GameplayMgr::TakeOfflineSeconds() { return std::exchange(m_CachedOfflineSec, 0); }

void GameplayMgr::GameBuzz(int milliseconds)
{
    if (Clock::unscaled() < m_BuzzLocker)
        return;
    m_BuzzLocker = Clock::unscaled() + 0.1;
    CustomExtensions::DoBuzz(milliseconds);
}
} // namespace game
