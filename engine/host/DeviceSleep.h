#pragma once

namespace engine {
// Whether the device has slept since the last call, which is made in every frame. When a laptop's lid is closed, the
// game isn't notified: only the calendar has advanced.
bool HasDeviceSlept();
} // namespace engine
