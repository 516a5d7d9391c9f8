#pragma once
#include "engine/base/Value.h"
#include "framework/core/Singleton.h"

namespace game {
// Starts the external services in the right order.
class SDKMgr : public TSingleton<SDKMgr> {
public:
    void Init();                          // call at program start
    void InitSDKAfterRequestPermission(); // once: starts services that may need the player's permission
    void CheckPermission();               // asks the player, and starts them whatever the answer
private:
    void OnFocus(bool hasFocus);

    bool m_PermissionChecked = false;
};
} // namespace game
