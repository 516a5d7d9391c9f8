#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Format.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"

// Text helpers.
namespace game {
std::string_view TrimHeadChar(std::string_view text, std::string_view letter); // "000123" without "0" is "123"
std::string Convert2CurrencyFormat(std::string_view digits, int groupSize);    // "1,234,567"
std::string GetMultilineWordsEN(std::string_view words, int lineLength);       // breaks even inside words
std::string GenerateUsrname();                                                 // pronounceable
std::string GenerateCheckCode(int count); // random letters and digits; not for secrets
std::string GetYesterdayMonthStrDay();    // "June 3th": always with "th"

std::vector<bool> String2ListBool(std::string_view text, char separator);
std::string GetStackTraceModelName(); // call chain: "Frame::Run()->Shop::Open()"

// Returns the text unchanged, with a log line, if it can't be formatted.
std::string SafeFormat(std::string_view text, const std::vector<engine::FormatArg>& values);
template <class... A> std::string SafeFormat(std::string_view text, const A&... values)
{
    return SafeFormat(text, std::vector{engine::FormatArg(values)...});
}

inline std::string SafeFormatList(std::string_view text, std::string_view values) // values in order: "12;Ada"
{
    const std::vector<std::string> parts = Helper::String2ListString(values, ';');
    return SafeFormat(text, std::vector<engine::FormatArg>(parts.begin(), parts.end()));
}

struct CustomDateFormat {
    static std::string FormatTime(int seconds) // days:hours:minutes:seconds
    {
        return engine::Format("{0:D2}:{1:D2}:{2:D2}:{3:D2}", seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60,
                              seconds % 60);
    }
};

struct LogHelper {
    static void LogArray(const std::vector<std::string>& texts)
    {
        for (const std::string& text : texts)
            Log::i(text);
    }
    static void DumppAllKey(); // keys of the language table, last one first
};
} // namespace game
