#include "framework/data/LanguageTable.h"

#include <set>

#include "framework/core/Helper.h"
#include "framework/data/I18Mgr.h"
#include "framework/data/TableMgr.h"

namespace game {
void TDLanguage::Reset()
{
    for (std::size_t at = 0; (at = value.find("\\n", at)) != std::string::npos; ++at)
        value.replace(at, 2, "\n");
}

TDTableMetaData TDLanguageTable::GetLanguageMetaData()
{
    TDTableMetaData table = metaData();
    if (const std::string own = table.tableName + "_" + I18Mgr::S().langugePrefix(); TableMgr::Has(own))
        table.tableName = own;
    return table;
}

const std::string* TDLanguageTable::TryGet(std::string_view key)
{
    const TDLanguage* const row = Find(key);
    return row ? &row->value : nullptr;
}

const std::string& TDLanguageTable::Get(std::string_view key)
{
    static const std::string none;
    if (!Helper::IsConfigStringValid(key))
        return none;
    if (const TDLanguage* const row = GetData(key))
        return row->value;
    static auto& unknown = *new std::set<std::string, std::less<>>;
    return *unknown.emplace(key).first;
}

// A text with an invalid placeholder is shown unformatted.
std::string TDLanguageTable::FormatOr(std::string_view key, std::span<const engine::FormatArg> values)
{
    const std::string& text = Get(key);
    try {
        return engine::FormatWith(text, values);
    } catch (const engine::FormatError& error) {
        static auto& reported = *new std::set<std::string, std::less<>>;
        if (reported.emplace(key).second)
            Log::w("The text \"{0}\" can't be filled: {1}", key, error.what());
        return text;
    }
}
} // namespace game
