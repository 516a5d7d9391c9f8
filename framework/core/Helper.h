#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Parses values from tables and settings. It never fails: unreadable text gives 0, false, an empty result or white.
struct Helper {
    static int String2Int(std::string_view text);
    static std::int64_t String2Int64(std::string_view text);
    static float String2Float(std::string_view text); // the decimal separator is always "."
    static double String2Double(std::string_view text);
    static bool String2Bool(std::string_view text);         // "true", or a number above 0
    static bool IsConfigStringValid(std::string_view text); // not "", "-1", "null"

    static std::vector<std::string> Split(std::string_view text, char separator); // keeps empty pieces; "" gives one
    static std::vector<std::string> String2ListString(std::string_view text, char separator); // "" gives an empty list
    static std::vector<int> String2ListInt(std::string_view text, char separator);
    static std::vector<float> String2ListFloat(std::string_view text, char separator);
    static std::vector<int> String2IntArray(std::string_view text, char separator); // "" gives one 0
    static std::string ListInt2String(const std::vector<int>& list, char separator);

    static Vec2 String2Vector2(std::string_view text, char separator = ',');
    static Vec3 String2Vector3(std::string_view text, char separator = ',');
    static Color String2Color(std::string_view text, char separator = ','); // 0 to 255 each
    static Color String2ColorHex(std::string_view text);                    // "ff8000", with an optional alpha

    static std::string FormatAmount(std::int64_t amount); // 12345 is "12K"
    static int GetCharacterCount(std::string_view text);  // wide characters count 2
    static std::map<std::string, std::string> GetUrlParmDict(std::string_view text);
    static std::string GetFuncName(std::string_view text); // "Walk" of "Walk(3, 4)"
    static std::vector<std::string> GetFuncParams(std::string_view text);
    static std::string GetClassName(std::string_view text); // "base.extension" of "base_#number.extension"

    // Without folders and extension; "" for a file that has no extension.
    static std::string GetFileNameFromPath(std::string_view path);
    static std::string GetDirFromPath(std::string_view path);
    static std::string BackDir(std::string_view path, int count);
    static std::int64_t GetCurrentTimeSecond(); // UTC, since the first day of year 1

    static float AngleFit(float degrees);               // [-180, 180)
    static float AngleFit2(float degrees);              // [0, 360)
    static Vec3 GetSmoothEulerDest(Vec3 from, Vec3 to); // the angles equivalent to `to` that are nearest to `from`
    static float Distance2D(Vec3 a, Vec3 b);            // ignores height
    static bool IsDistanceLonger(Vec3 a, Vec3 b, float distance);
};
} // namespace game
