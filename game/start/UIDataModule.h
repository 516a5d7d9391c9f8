#pragma once
#include "framework/core/AbstractActor.h"

namespace game {
// Tells the panel manager which panels there are. A panel's template has the name of its id.
class UIDataModule : public AbstractModule {
public:
    static void RegisterStaticPanel(); // what opens before there are tables
protected:
    void OnComAwake() override;
};
} // namespace game
