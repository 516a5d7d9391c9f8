#pragma once
#include <memory>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
class PlayerInfoMgr;

// Begins to play: the player's document, music and the world. Then it notes every minute when the game was last
// played.
class GameplayMgr : public TMonoSingleton<GameplayMgr> {
    COMPONENT(GameplayMgr, Component)
public:
    static constexpr std::string_view PATH = "[Game]/GameplayMgr";

    GameplayMgr();
    ~GameplayMgr() override;

    void InitGameplay();
    std::int64_t TakeOfflineSeconds(); // how long the player was away; once for each return
    void GameBuzz(int milliseconds);   // at most ten times a second
    void PlayBGM(std::string_view name, float volume);
private:
    void InitAudio();
    void OnGameTimeRecord();
    void OnGamePauseChange(const Args& args);
    void OnGameFocusChange(const Args& args);

    std::unique_ptr<PlayerInfoMgr> m_PlayInfoMgr;
    std::int64_t m_CachedOfflineSec = 0;
    double m_BuzzLocker = 0; // no vibration before this moment
};
} // namespace game
