#pragma once
#include "framework/Engine.h"

namespace game {
// A condition that a guide or one of its steps waits for.
class ITrigger : public Object {
public:
    virtual bool isReady() const = 0;      // now; asked at any time, also of one that was never started
    virtual void Start(Run<> changed) = 0; // called whenever the answer may be a new one, perhaps at once
    virtual void Stop() = 0;
};
} // namespace game
