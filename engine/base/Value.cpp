#include "engine/base/Value.h"

#include "engine/base/Format.h"
#include "engine/base/Numbers.h"

namespace engine {
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value Value::List(const Args& values) { return std::make_shared<const Args>(values); }

double Value::Number(double fallback) const
{
    return std::visit(
        [fallback](const auto& value) -> double {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_arithmetic_v<T>)
                return double(value);
            else if constexpr (std::is_same_v<T, std::string>)
                return ParseNumber(value).value_or(fallback);
            else
                return fallback;
        },
        m_kind);
}

std::int64_t Value::Long(std::int64_t fallback) const
{
    if (const auto* whole = std::get_if<std::int64_t>(&m_kind))
        return *whole;
    if (const auto* text = std::get_if<std::string>(&m_kind))
        if (const auto whole = ParseLong(*text))
            return *whole;
    const double number = Number(std::numeric_limits<double>::quiet_NaN());
    return number == number ? ToLong(number) : fallback;
}

bool Value::Bool(bool fallback) const
{
    if (const auto* text = std::get_if<std::string>(&m_kind))
        if (const auto is = ParseBool(*text))
            return *is;
    return Number(fallback) != 0;
}

const std::string& Value::Text() const
{
    static const std::string empty;
    const auto* text = std::get_if<std::string>(&m_kind);
    return text ? *text : empty;
}

std::string Value::AsText() const
{
    return std::visit(
        [](const auto& value) -> std::string {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
                return TextOf(value);
            else if constexpr (std::is_same_v<T, Vec3>)
                return Format("({0}, {1}, {2})", value.x, value.y, value.z);
            else if constexpr (std::is_same_v<T, engine::Ref<Object>>)
                return value ? std::string(ClassName(*value)) : "absent";
            else if constexpr (std::is_same_v<T, std::shared_ptr<const Args>>) {
                std::string text = "[";
                for (int i = 0; value && i < value->size(); ++i)
                    text += (i ? ", " : "") + (*value)[i].AsText();
                return text + "]";
            } else
                return {};
        },
        m_kind);
}

void Args::Add(Value value) { m_values.push_back(std::move(value)); }

const Value& Args::operator[](int i) const
{
    static const Value none;
    return i >= 0 && i < size() ? m_values[std::size_t(i)] : none;
}

int Args::Int(int i, int fallback) const { return ToInt(double((*this)[i].Long(fallback))); }

Vec3 Args::Point(int i) const
{
    const auto* point = std::get_if<Vec3>(&(*this)[i].kind());
    return point ? *point : Vec3(0);
}

const Args& Args::List(int i) const
{
    static const Args empty;
    const auto* list = std::get_if<std::shared_ptr<const Args>>(&(*this)[i].kind());
    return list && *list ? **list : empty;
}
} // namespace engine
