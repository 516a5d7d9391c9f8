#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Converts numbers to text and back, always with "." as the decimal point, regardless of the device's language.
namespace engine {
std::string NumberText(float value);  // 7 significant digits: 0.5, 1E+07
std::string NumberText(double value); // 15 significant digits
std::string ExactText(float value);   // shortest text that reads back as the same number; never "-0"

// Accepts surrounding spaces, a leading or trailing sign, "," between digits, brackets as minus, and an exponent.
std::optional<double> ParseNumber(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text); // spaces, sign, digits; none if out of range
std::optional<int> ParseInt(std::string_view text);
std::optional<bool> ParseBool(std::string_view text); // "true" or "False", also with surrounding spaces

std::string_view Trimmed(std::string_view text);
std::string LowerCase(std::string_view text); // changes only A to Z
} // namespace engine
