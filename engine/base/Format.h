#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/base/DateTime.h"
#include "engine/base/EnumNames.h"

namespace engine {
class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// An argument of Format(). Numbers keep their type, enumerations print their name, and an empty value prints nothing.
class FormatArg {
public:
    using Kind =
        std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string_view, DateTime>;

    FormatArg(std::nullptr_t) {}
    template <class T> FormatArg(const T& value)
    {
        if constexpr (std::is_enum_v<T>)
            m_value = Named(EnumName(value), std::int64_t(value));
        else if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T> || std::is_same_v<T, DateTime>)
            m_value = value;
        else if constexpr (std::is_unsigned_v<T>)
            m_value = std::uint64_t(value);
        else if constexpr (std::is_integral_v<T>)
            m_value = std::int64_t(value);
        else
            m_value = std::string_view(value);
    }
    template <class T> FormatArg(const std::optional<T>& value) : FormatArg(value ? FormatArg(*value) : nullptr) {}

    const Kind& value() const { return m_value; }
private:
    static Kind Named(std::string_view name, std::int64_t value) { return name.empty() ? Kind(value) : Kind(name); }

    Kind m_value;
};

// Replaces placeholders such as "{0}" and "{1:N2}"; "{{" is a literal brace. Formats of numbers: D2, N1 (grouped), F2,
// P0, X4, G, and patterns such as "0.0" and "#,##0.##". Formats of dates: see DateTime::Text. Throws FormatError for a
// missing argument or a malformed text.
std::string FormatWith(std::string_view text, std::span<const FormatArg> values);

template <class... A> std::string Format(std::string_view text, const A&... values)
{
    const std::array<FormatArg, sizeof...(A)> list{FormatArg(values)...};
    return FormatWith(text, list);
}

// Formats a single value: TextOf(1234.5, "N1") is "1,234.5".
std::string TextOf(const FormatArg& value, std::string_view format = {});
} // namespace engine
