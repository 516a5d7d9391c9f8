#pragma once
#include "framework/core/Singleton.h"

namespace game {
// How long the player has played in all, and whether he was asked for his opinion of the game lately.
class SocialMgr : public TSingleton<SocialMgr> {
public:
    void Init(); // with the program

    float GetGameTotalPlayingTime() const; // seconds
    bool NeedShowRatePanel() const;        // every 20 minutes of play, until he has said yes
    void RecordOpenRatePanel();
    void RecordShowRatePanel(); // he has said yes
private:
    void OnApplicationFocusChange(const engine::Args& args);

    double m_StartRunningSecond = 0; // of the current stretch, by the real clock
};
} // namespace game
