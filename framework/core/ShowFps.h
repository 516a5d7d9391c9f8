#pragma once
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Frames a second, measured in real time every half second.
class ShowFps : public TMonoSingleton<ShowFps> {
    COMPONENT(ShowFps, Component)
public:
    int fps() const { return int(f_Fps); }
protected:
    void OnStart() override { f_LastInterval = Clock::real(); }
    void OnFrame(float seconds) override;
private:
    double f_LastInterval = 0, f_Fps = 0;
    int i_Frames = 0;
};
} // namespace game
