#pragma once
#include "engine/base/Value.h"
#include "framework/core/Singleton.h"

namespace game {
// Starts the outside services in their order.
class SDKMgr : public TSingleton<SDKMgr> {
public:
    void Init();                          // with the program
    void InitSDKAfterRequestPermission(); // once: those that may have to wait for the player's leave
    void CheckPermission();               // asks him, and starts them whatever he says
private:
    void OnFocus(bool hasFocus);

    bool m_PermissionChecked = false;
};
} // namespace game
