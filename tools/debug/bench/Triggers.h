#pragma once

namespace bench {
// The load "triggers": 50 bodies that wander through 200 zones.
void RunTriggers();
} // namespace bench
