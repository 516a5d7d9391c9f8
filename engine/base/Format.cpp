#include "engine/base/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/Math.h"
#include "engine/base/Numbers.h"

namespace engine {
namespace {
// Writes a fixed number of decimals. Halves round away from 0, as people expect of displayed numbers.
std::string Fixed(double value, int decimals)
{
    char buffer[400];
    const double shift = std::pow(10.0, decimals);
    const double scaled = std::abs(value) * shift;
    const double rounded = scaled < 1e15 ? std::floor(scaled * (1 + 4e-16) + 0.5) / shift : std::abs(value);
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, rounded, std::chars_format::fixed, decimals).ptr;
    return {buffer, end};
}

void Group(std::string& digits)
{
    const std::size_t point = std::min(digits.find('.'), digits.size());
    for (std::size_t i = point; i > 3;) {
        i -= 3;
        digits.insert(i, ",");
    }
}

bool isZero(std::string_view digits) { return digits.find_first_not_of("0.,%") == std::string_view::npos; }

std::string Signed(double value, std::string digits) { return value < 0 && !isZero(digits) ? "-" + digits : digits; }

// Handles patterns such as "0.0", "#,##0.##" and "00", where 0 is a required digit and # an optional one.
std::string Patterned(double value, std::string_view pattern)
{
    const std::size_t first = pattern.find_first_of("0#");
    if (first == std::string_view::npos)
        return std::string(pattern);
    const std::size_t last = pattern.find_last_of("0#.,%");
    const std::string_view core = pattern.substr(first, last + 1 - first);
    const bool isPercent = core.find('%') != std::string_view::npos;
    const std::size_t point = std::min(core.find('.'), core.size());
    const std::string_view whole = core.substr(0, point), part = point < core.size() ? core.substr(point + 1) : "";
    const auto count = [](std::string_view text, char c) { return int(std::ranges::count(text, c)); };
    const int required = count(part, '0'), decimals = required + count(part, '#');
    std::string digits = Fixed(isPercent ? value * 100 : value, decimals);
    if (decimals > 0)
        while (int(digits.size() - digits.find('.')) - 1 > required && digits.back() == '0')
            digits.pop_back();
    if (digits.back() == '.')
        digits.pop_back();
    const std::size_t length = std::min(digits.find('.'), digits.size());
    const std::size_t least = std::size_t(count(whole, '0'));
    if (length < least)
        digits.insert(0, least - length, '0');
    else if (least == 0 && digits.starts_with("0"))
        digits.erase(0, 1);
    if (count(whole, ',') > 0)
        Group(digits);
    if (isPercent)
        digits += '%';
    return std::string(pattern.substr(0, first)) + Signed(value, digits) + std::string(pattern.substr(last + 1));
}

std::string Number(double value, std::string_view format, const std::string& general)
{
    if (format.empty() || !std::isfinite(value))
        return general;
    const char kind = char(std::toupper(static_cast<unsigned char>(format.front())));
    const std::optional<int> asked = ParseInt(format.substr(1));
    if (format.size() > 1 && !asked)
        return Patterned(value, format);
    const int digits = std::clamp(asked.value_or(2), 0, 30);
    switch (kind) {
    case 'G': return general;
    case 'F': return Signed(value, Fixed(value, digits));
    case 'N': {
        std::string text = Fixed(value, digits);
        Group(text);
        return Signed(value, text);
    }
    case 'P': {
        std::string text = Fixed(value * 100, digits);
        Group(text);
        return Signed(value, text) + " %";
    }
    default: return Patterned(value, format);
    }
}

std::string Integer(std::int64_t value, std::string_view format)
{
    const std::string plain = std::to_string(value);
    if (format.empty())
        return plain;
    const char kind = char(std::toupper(static_cast<unsigned char>(format.front())));
    const std::optional<int> asked = ParseInt(format.substr(1));
    if ((kind == 'D' || kind == 'X') && (format.size() == 1 || asked)) {
        std::string digits = plain.substr(value < 0);
        if (kind == 'X') {
            char buffer[20];
            digits.assign(buffer, std::to_chars(buffer, buffer + sizeof buffer, std::uint64_t(value), 16).ptr);
            if (format.front() == 'X')
                std::ranges::transform(digits, digits.begin(), [](unsigned char c) { return char(std::toupper(c)); });
        }
        const std::size_t least = std::size_t(std::clamp(asked.value_or(1), 1, 99));
        if (digits.size() < least)
            digits.insert(0, least - digits.size(), '0');
        return kind == 'D' && value < 0 ? "-" + digits : digits;
    }
    return Number(double(value), format, plain);
}
} // namespace

std::string TextOf(const FormatArg& value, std::string_view format)
{
    struct Printer {
        std::string_view format;
        std::string operator()(std::monostate) const { return {}; }
        std::string operator()(bool is) const { return is ? "True" : "False"; }
        std::string operator()(std::int64_t number) const { return Integer(number, format); }
        std::string operator()(std::uint64_t number) const
        {
            return number <= std::uint64_t(INT64_MAX) ? Integer(std::int64_t(number), format)
                                                      : Number(double(number), format, std::to_string(number));
        }
        std::string operator()(float number) const { return Number(double(number), format, NumberText(number)); }
        std::string operator()(double number) const { return Number(number, format, NumberText(number)); }
        std::string operator()(std::string_view text) const { return std::string(text); }
        std::string operator()(DateTime date) const { return format.empty() ? date.text() : date.Text(format); }
    };
    return std::visit(Printer{format}, value.value());
}

std::string FormatWith(std::string_view text, std::span<const FormatArg> values)
{
    const auto fail = [text](const char* why) { throw FormatError("\"" + std::string(text) + "\": " + why); };
    std::string result;
    result.reserve(text.size() + 16 * values.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c != '{' && c != '}') {
            result += c;
            continue;
        }
        if (i + 1 < text.size() && text[i + 1] == c) {
            result += c;
            ++i;
            continue;
        }
        const std::size_t end = text.find('}', i);
        if (c == '}' || end == std::string_view::npos)
            fail("unmatched brace");
        const std::string_view place = text.substr(i + 1, end - i - 1);
        const std::size_t numberEnd = std::min(place.find_first_of(",:"), place.size());
        const std::optional<int> number = ParseInt(place.substr(0, numberEnd));
        if (!number || *number < 0)
            fail("a placeholder has no number");
        if (std::size_t(*number) >= values.size())
            fail("an argument is missing");
        const std::size_t colon = std::min(place.find(':'), place.size());
        std::string part = TextOf(values[std::size_t(*number)], colon < place.size() ? place.substr(colon + 1) : "");
        if (place.size() > numberEnd && place[numberEnd] == ',') { // "{0,6}" right, "{0,-6}" left aligned
            const int width = ParseInt(place.substr(numberEnd + 1, colon - numberEnd - 1)).value_or(0);
            const std::size_t wanted = std::size_t(std::min(std::abs(width), 1000));
            if (part.size() < wanted)
                part.insert(width > 0 ? 0 : part.size(), wanted - part.size(), ' ');
        }
        result += part;
        i = end;
    }
    return result;
}
} // namespace engine
