#pragma once
#include "framework/Engine.h"

namespace game {
// A condition that a guide or one of its steps waits for.
class ITrigger : public Object {
public:
    virtual bool isReady() const = 0;      // may be called at any time, even without Start
    virtual void Start(Run<> changed) = 0; // changed: runs whenever isReady may have changed, possibly at once
    virtual void Stop() = 0;
};
} // namespace game
