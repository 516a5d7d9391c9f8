#include "framework/core/Helper.h"

#include <algorithm>

#include "engine/base/Colors.h"
#include "engine/base/Numbers.h"
#include "framework/core/Log.h"

namespace game {
int Helper::String2Int(std::string_view text) { return engine::ParseInt(text).value_or(0); }
std::int64_t Helper::String2Int64(std::string_view text) { return engine::ParseLong(text).value_or(0); }
double Helper::String2Double(std::string_view text) { return engine::ParseNumber(text).value_or(0); }
float Helper::String2Float(std::string_view text) { return float(String2Double(text)); }

bool Helper::String2Bool(std::string_view text)
{
    const auto number = engine::ParseInt(text);
    return number ? *number > 0 : engine::ParseBool(text).value_or(false);
}

bool Helper::IsConfigStringValid(std::string_view text)
{
    return !text.empty() && text != "-1" && text != "null" && text != "Null" && text != "NULL";
}

std::vector<std::string> Helper::Split(std::string_view text, char separator)
{
    std::vector<std::string> pieces;
    for (std::size_t start = 0;;) {
        const std::size_t end = text.find(separator, start);
        pieces.emplace_back(text.substr(start, end - start));
        if (end == std::string_view::npos)
            return pieces;
        start = end + 1;
    }
}

std::vector<std::string> Helper::String2ListString(std::string_view text, char separator)
{
    return text.empty() ? std::vector<std::string>() : Split(text, separator);
}

template <class T> static std::vector<T> Each(const std::vector<std::string>& pieces, T (*read)(std::string_view))
{
    std::vector<T> values;
    for (const std::string& piece : pieces)
        values.push_back(read(piece));
    return values;
}

std::vector<int> Helper::String2ListInt(std::string_view text, char separator)
{
    return Each(String2ListString(text, separator), &String2Int);
}

std::vector<float> Helper::String2ListFloat(std::string_view text, char separator)
{
    return Each(String2ListString(text, separator), &String2Float);
}

std::vector<int> Helper::String2IntArray(std::string_view text, char separator)
{
    return Each(Split(text, separator), &String2Int);
}

std::string Helper::ListInt2String(const std::vector<int>& list, char separator)
{
    std::string text;
    for (const int number : list)
        text += (text.empty() ? "" : std::string(1, separator)) + std::to_string(number);
    return text;
}

Vec3 Helper::String2Vector3(std::string_view text, char separator)
{
    std::vector<float> parts = String2ListFloat(text, separator);
    parts.resize(3);
    return {parts[0], parts[1], parts[2]};
}

Vec2 Helper::String2Vector2(std::string_view text, char separator) { return String2Vector3(text, separator); }

static Color ColorOf(const std::vector<int>& parts)
{
    Color color(0, 0, 0, 1);
    for (std::size_t i = 0; i < std::min<std::size_t>(parts.size(), 4); ++i)
        color[int(i)] = float(parts[i]) / 255;
    return color;
}

Color Helper::String2Color(std::string_view text, char separator)
{
    return text.empty() ? Color(1) : ColorOf(String2ListInt(text, separator));
}

Color Helper::String2ColorHex(std::string_view text)
{
    if (text.empty())
        return Color(1);
    std::string digits(text.substr(0, 8)); // missing channels are 0
    if (digits.size() % 2 != 0)
        digits.insert(digits.size() - 1, 1, '0');
    digits.resize(std::max<std::size_t>(digits.size(), 6), '0');
    const auto color = text.starts_with('#') ? std::nullopt : engine::ParseColor(digits);
    if (!color)
        Log::e("\"{0}\" isn't a colour", text);
    return color.value_or(Color(1));
}

std::string Helper::FormatAmount(std::int64_t amount)
{
    return amount >= 10000 ? std::to_string(amount / 1000) + "K" : std::to_string(amount);
}

int Helper::GetCharacterCount(std::string_view text)
{
    int count = 0;
    for (const char c : text) { // UTF-8: a character of four bytes counts as two wide ones
        const auto byte = static_cast<unsigned char>(c);
        count += byte < 0x80 ? 1 : byte >= 0xF0 ? 4 : byte >= 0xC0 ? 2 : 0;
    }
    return count;
}

std::map<std::string, std::string> Helper::GetUrlParmDict(std::string_view text)
{
    std::map<std::string, std::string> values;
    for (const std::string& item : String2ListString(text, '&'))
        if (const std::vector<std::string> pair = Split(item, '='); pair.size() == 2)
            values[pair[0]] = pair[1];
    return values;
}

std::string Helper::GetFuncName(std::string_view text)
{
    std::string name(text.substr(0, text.find_first_of("()")));
    std::erase(name, ' ');
    return name;
}

std::vector<std::string> Helper::GetFuncParams(std::string_view text)
{
    const std::size_t open = text.find('(');
    if (open == std::string_view::npos)
        return {};
    const std::string_view inside = text.substr(open + 1);
    std::vector<std::string> params = Split(inside.substr(0, inside.find(')')), ',');
    for (std::string& param : params)
        param = engine::Trimmed(param);
    return params;
}

std::string Helper::GetClassName(std::string_view text)
{
    const std::size_t mark = text.find("_#");
    if (mark == std::string_view::npos)
        return {};
    const std::size_t dot = text.find('.');
    return std::string(text.substr(0, mark)) + std::string(dot == std::string_view::npos ? "" : text.substr(dot));
}

std::string Helper::GetFileNameFromPath(std::string_view path)
{
    const std::string_view name = path.substr(path.find_last_of("/\\") + 1);
    const std::size_t dot = name.rfind('.');
    return std::string(dot == std::string_view::npos ? "" : name.substr(0, dot));
}

std::string Helper::GetDirFromPath(std::string_view path)
{
    std::string plain(path);
    std::ranges::replace(plain, '\\', '/');
    return BackDir(plain, 1);
}

std::string Helper::BackDir(std::string_view path, int count)
{
    for (; count > 0; --count) {
        const std::size_t slash = path.rfind('/');
        path = path.substr(0, slash == std::string_view::npos ? 0 : slash);
    }
    return std::string(path);
}

std::int64_t Helper::GetCurrentTimeSecond() { return Clock::utcNow().ticks() / DateTime::TICKS_PER_SECOND; }

float Helper::AngleFit2(float degrees) { return engine::WrapDegrees(degrees); }

float Helper::AngleFit(float degrees)
{
    const float positive = AngleFit2(degrees);
    return positive >= 180 ? positive - 360 : positive;
}

Vec3 Helper::GetSmoothEulerDest(Vec3 from, Vec3 to)
{
    const Vec3 turn = to - from;
    return from + Vec3(AngleFit(turn.x), AngleFit(turn.y), AngleFit(turn.z));
}

float Helper::Distance2D(Vec3 a, Vec3 b) { return glm::length(Vec2(a.x - b.x, a.z - b.z)); }

bool Helper::IsDistanceLonger(Vec3 a, Vec3 b, float distance) { return glm::dot(a - b, a - b) > distance * distance; }
} // namespace game
