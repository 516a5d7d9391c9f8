#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
// Watches keys: one callback when a key goes down, one in each later frame while it is held, one when it is released.
class KeyboardInputter {
public:
    void RegisterKeyCodeMonitor(int key, Run<> begin, Run<> end = {}, Run<> holding = {});
    void Release() { m_MonitorList.clear(); }
    bool isEnabled() const { return m_IsEnable; }
    void SetIsEnabled(bool enabled) { m_IsEnable = enabled; }
    void LateUpdate(); // once a frame
private:
    struct KeyCodeMonitor {
        int key;
        Run<> begin, end, holding;
        bool isHeld = false;
    };

    std::vector<KeyCodeMonitor> m_MonitorList;
    bool m_IsEnable = true;
};
} // namespace game
