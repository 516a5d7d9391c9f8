#pragma once
#include <string>
#include <string_view>

#include "framework/data/Table.h"

namespace game {
struct TDLanguage {
    static constexpr std::string_view FILE = "language";
    static constexpr bool COLUMNS_BY_POSITION = true;
    std::string id, value;
    ROW(TDLanguage, id, value)

    void Reset(); // turns the two characters "\n" into a line break
};

// All texts that players read, in their language.
struct TDLanguageTable : Table<TDLanguage> {
    static TDTableMetaData GetLanguageMetaData(); // language_de.txt, or language.txt if there is none

    // Returns an unknown key itself, with a warning, and "" for "", "-1" and "null".
    static const std::string& Get(std::string_view key);
    static const std::string* TryGet(std::string_view key); // null if unknown
    template <class... A> static std::string GetFormat(std::string_view key, const A&... values)
    {
        const std::array<engine::FormatArg, sizeof...(A)> list{engine::FormatArg(values)...};
        return FormatOr(key, list);
    }
private:
    static std::string FormatOr(std::string_view key, std::span<const engine::FormatArg> values);
};
} // namespace game
