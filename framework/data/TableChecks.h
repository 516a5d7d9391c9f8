#pragma once

namespace game {
// While this is on, reading a table logs fields without a column and cells that don't fit their column. Both read as 0.
struct TableChecks {
    static inline bool areEnabled = false;
};
} // namespace game
