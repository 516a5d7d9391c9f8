#pragma once
#include "framework/core/AbstractActor.h"
#include "framework/core/Singleton.h"

namespace game {
// Hosts the game's modules. Play begins when the start is through and the logo stands, whichever comes last.
class GameMgr : public TMonoSingleton<GameMgr, AbstractActor> {
    COMPONENT(GameMgr, AbstractActor)
public:
    static constexpr std::string_view PATH = "[Game]/GameMgr";

    void InitGameMgr();
    void StartGuide(); // the tutorial, unless it is switched off
    bool isLongScreen() const { return screenHWRatio > 2; }
    float GetScreenScaledRatio() const; // how much higher than 16:9 the screen is; at least 1
protected:
    void OnActorAwake() override;
    void OnActorStart() override;
private:
    void AppropriateLongScreen() const;
    void TryStartGameplay();

    int m_GameplayInitSchedule = 0; // how many of the two have reported
    float screenHWRatio = 0;        // height by width
};
} // namespace game
