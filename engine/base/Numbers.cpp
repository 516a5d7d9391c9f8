#include "engine/base/Numbers.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>

namespace engine {
static std::string General(double value, int digits)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value > 0 ? "Infinity" : "-Infinity";
    char buffer[40];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::general, digits).ptr;
    std::string text(buffer, end);
    if (const std::size_t e = text.find('e'); e != std::string::npos)
        text[e] = 'E';
    return text == "-0" ? "0" : text;
}

std::string NumberText(float value) { return General(double(value), 7); }
std::string NumberText(double value) { return General(value, 15); }

std::string ExactText(float value)
{
    if (!std::isfinite(value))
        return General(double(value), 7);
    char buffer[40];
    const std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
    return text == "-0" ? "0" : text;
}

std::string_view Trimmed(std::string_view text)
{
    const auto isBlank = [](char c) { return std::isspace(static_cast<unsigned char>(c)) != 0; };
    while (!text.empty() && isBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back()))
        text.remove_suffix(1);
    return text;
}

std::optional<double> ParseNumber(std::string_view text)
{
    text = Trimmed(text);
    bool isNegative = false;
    if (text.size() > 2 && text.front() == '(' && text.back() == ')') {
        isNegative = true;
        text = Trimmed(text.substr(1, text.size() - 2));
    } else if (!text.empty() && (text.front() == '+' || text.front() == '-')) {
        isNegative = text.front() == '-';
        text = Trimmed(text.substr(1));
    } else if (text.size() > 1 && (text.back() == '+' || text.back() == '-')) {
        isNegative = text.back() == '-';
        text = Trimmed(text.substr(0, text.size() - 1));
    }
    if (text.empty() || !(std::isdigit(static_cast<unsigned char>(text.front())) || text.front() == '.'))
        return std::nullopt;
    std::string plain(text);
    const std::size_t fraction = std::min(plain.find('.'), plain.size());
    plain.erase(std::remove(plain.begin(), plain.begin() + std::ptrdiff_t(fraction), ','),
                plain.begin() + std::ptrdiff_t(fraction));
    double value = 0;
    const auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
    if (end != plain.data() + plain.size() || (error != std::errc() && error != std::errc::result_out_of_range))
        return std::nullopt;
    if (error == std::errc::result_out_of_range) // from_chars doesn't set the value then
        value = plain.find("e-") == std::string::npos && plain.find("E-") == std::string::npos
                    ? std::numeric_limits<double>::infinity()
                    : 0;
    return isNegative ? -value : value;
}

template <class Integer> static std::optional<Integer> ParseInteger(std::string_view text)
{
    text = Trimmed(text);
    if (text.size() > 1 && text.front() == '+' && text[1] != '-')
        text.remove_prefix(1);
    Integer value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}

std::optional<std::int64_t> ParseLong(std::string_view text) { return ParseInteger<std::int64_t>(text); }
std::optional<int> ParseInt(std::string_view text) { return ParseInteger<int>(text); }

std::optional<bool> ParseBool(std::string_view text)
{
    const std::string lower = LowerCase(Trimmed(text));
    if (lower == "true")
        return true;
    if (lower == "false")
        return false;
    return std::nullopt;
}

std::string LowerCase(std::string_view text)
{
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return lower;
}
} // namespace engine
