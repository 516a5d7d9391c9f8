/*
 * Compares each watched key with its state in the last enabled pass, newest registration first,
 * and calls the callback that fits the change.
 */
#include "framework/core/KeyboardInputter.h"

#include <utility>

#include "engine/platform/Keys.h"

namespace game {
void KeyboardInputter::RegisterKeyCodeMonitor(int key, Run<> begin, Run<> end, Run<> holding)
{
    m_MonitorList.push_back({key, std::move(begin), std::move(end), std::move(holding)});
}

void KeyboardInputter::LateUpdate()
{
    // While disabled, isHeld keeps its old value, so a key released meanwhile gets its end call in
    // the first pass after enabling.
    if (!m_IsEnable)
        return;
    std::vector<Run<>> calls; // they may change the list
    for (auto monitor = m_MonitorList.rbegin(); monitor != m_MonitorList.rend(); ++monitor) {
        const bool isHeld = engine::Keys::isHeld(monitor->key);
        const bool wasHeld = std::exchange(monitor->isHeld, isHeld);
        if (isHeld)
            calls.push_back(wasHeld ? monitor->holding : monitor->begin);
        else if (wasHeld)
            calls.push_back(monitor->end);
    }
    for (const Run<>& call : calls)
        call();
}
} // namespace game
