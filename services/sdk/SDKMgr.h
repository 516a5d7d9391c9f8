#pragma once
#include "framework/core/Singleton.h"

namespace game {
// Starts the outside services in their order.
class SDKMgr : public TSingleton<SDKMgr> {
public:
    void Init(); // with the program
private:
    void OnFocus(const engine::Args& args);
};
} // namespace game
