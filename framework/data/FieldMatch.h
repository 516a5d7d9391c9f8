#pragma once

namespace game {
// While it is on, each table that is read tells which of its fields the file has no column for, and which cells don't fit
// their column. Both read as 0.
struct FieldMatch {
    static inline bool isChecked = false;
};
} // namespace game
