#include "framework/data/LocalNumber.h"

#include "engine/base/Format.h"
#include "framework/data/LanguageTable.h"

namespace game {
std::string LocalNumber(std::string number)
{
    if (const std::string* const mark = TDLanguageTable::TryGet("Number_mark"); mark && *mark == ",")
        for (char& c : number)
            c = c == '.' ? ',' : c == ',' ? '.' : c;
    return number;
}

std::string LocalPercent(double share, int digits)
{
    const std::string number = LocalNumber(engine::Format("{0:N" + std::to_string(digits) + "}", share * 100));
    const std::string* const form = TDLanguageTable::TryGet("Number_percent");
    return engine::Format(form ? *form : "{0}%", number);
}
} // namespace game
