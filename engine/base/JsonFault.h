#pragma once
#include <string>
#include <string_view>

namespace engine {
// Where a comma or bracket is missing: " from line 3 on". "" for a sound text.
std::string JsonFault(std::string_view text);
// A name that one record has twice, so that the first one is lost; "" for none.
std::string JsonTwin(std::string_view text);

// While it is on, records that are read tell of each name that is none of their fields, and of 4.99 for a whole number.
struct JsonNames {
    static inline bool areChecked = false;
};
} // namespace engine
