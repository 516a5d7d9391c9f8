#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Numbers as text, always with "." and never by the device's language.
namespace engine {
std::string NumberText(float value);  // 7 significant digits: 0.5, 1E+07
std::string NumberText(double value); // 15 significant digits
std::string ExactText(float value);   // the shortest that reads back as the same number; never "-0"

// Blanks around it, a sign before or behind, "," between digits, brackets as minus and an exponent are understood.
std::optional<double> ParseNumber(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text); // blanks, sign, digits; too large is none
std::optional<int> ParseInt(std::string_view text);
std::optional<bool> ParseBool(std::string_view text); // "true", "False", with blanks around

std::string_view Trimmed(std::string_view text);
} // namespace engine
