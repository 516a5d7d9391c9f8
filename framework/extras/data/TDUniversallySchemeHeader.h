#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/Helper.h"

namespace game {
// The column types and names of a table, from the header rows of its file. For tools that don't know the row class.
struct TDUniversallySchemeHeader {
    std::string tableName;
    std::vector<std::string> fieldTypes;                    // "int"
    std::map<std::string, int, std::less<>> fieldTypeIndex; // column index by name

    static TDUniversallySchemeHeader Of(std::string tableName, std::string_view text)
    {
        TDUniversallySchemeHeader scheme{.tableName = std::move(tableName)};
        const std::vector<std::string> lines = Helper::Split(text.substr(0, HeaderLength(text)), '\n');
        if (lines.size() < 3)
            return scheme;
        scheme.fieldTypes = Helper::Split(lines[1], '\t');
        for (const std::string& name : Helper::Split(lines[2], '\t'))
            scheme.fieldTypeIndex.emplace(name, int(scheme.fieldTypeIndex.size()));
        return scheme;
    }
    int GetFieldTypeIndex(std::string_view name) const // 0 for an unknown column
    {
        const auto found = fieldTypeIndex.find(name);
        return found == fieldTypeIndex.end() ? 0 : found->second;
    }
private:
    static std::size_t HeaderLength(std::string_view text) // length of the three header rows
    {
        std::size_t end = 0;
        for (int line = 0; line < 3 && end != text.npos; ++line)
            end = text.find('\n', end == 0 ? 0 : end + 1);
        return end;
    }
};
} // namespace game
