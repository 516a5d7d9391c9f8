#pragma once
#include <string>
#include <string_view>

namespace engine {
// Location of a syntax error, such as " from line 3 on", or "" for valid JSON.
std::string jsonErrorLocation(std::string_view text);
// A name that occurs twice in one object, so that its first value is lost; "" if there is none.
std::string duplicateJsonName(std::string_view text);

// When set, reading a record also reports unknown names, and fractions such as 4.99 for integer fields.
struct JsonChecks {
    static inline bool areStrict = false;
};
} // namespace engine
