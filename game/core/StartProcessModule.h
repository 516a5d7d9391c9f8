#pragma once
#include "framework/core/AbstractStartProcess.h"

namespace game {
// What lies between the program's start and the player's first save: settings, tables and the game's modules.
class StartProcessModule : public AbstractStartProcess {
    COMPONENT(StartProcessModule, AbstractStartProcess)
protected:
    void InitExechuteContainer() override;
};
} // namespace game
