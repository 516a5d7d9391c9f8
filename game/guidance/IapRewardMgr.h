#pragma once
#include "framework/core/EventSystem.h"
#include "framework/core/Singleton.h"
#include "game/core/EventID.h"

namespace game {
// What was bought for real money.
class IapRewardMgr : public TSingleton<IapRewardMgr> {
public:
    bool IsSubscribed() const { return m_IsSubscribed; }
    void UpdateSubscribeState(bool isSubscribed)
    {
        m_IsSubscribed = isSubscribed;
        Send(EventID::OnUpdateSubscribe);
    }
private:
    bool m_IsSubscribed = false;
};
} // namespace game
