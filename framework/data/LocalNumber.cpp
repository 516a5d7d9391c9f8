#include "framework/data/LocalNumber.h"

#include "framework/data/LanguageTable.h"

namespace game {
std::string LocalNumber(std::string number)
{
    if (const std::string* const mark = TDLanguageTable::TryGet("Number_mark"); mark && *mark == ",")
        for (char& c : number)
            c = c == '.' ? ',' : c == ',' ? '.' : c;
    return number;
}
} // namespace game
