#pragma once

namespace bench {
// The yardstick's load "triggers": 50 bodies that wander through 200 zones.
void RunTriggers();
} // namespace bench
