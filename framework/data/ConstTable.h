#pragma once
#include <map>
#include <string>

#include "framework/core/Helper.h"
#include "framework/data/Table.h"

namespace game {
struct TDConst {
    static constexpr std::string_view FILE = "const";
    int id = 0;
    std::string key, value;
    ROW(TDConst, id, key, value)

    static constexpr auto KeyField() { return &TDConst::key; }
};

// Single values, each selected by the member of an enumeration (ConstType) that is named like its key.
struct TDConstTable : Table<TDConst> {
    // Reads the values for the queries below. They ignore later reloads of the table until the next call.
    template <class E> static void InitArrays()
    {
        s_values.clear();
        for (const TDConst* const row : dataList())
            if (engine::EnumValue<E>(row->key))
                s_values[row->key] = row->value;
    }
    template <class E> static int QueryInt(E member, int fallback = 0)
    {
        const std::string* const value = ValueOf(engine::EnumName(member));
        return value ? Helper::String2Int(*value) : fallback;
    }
    template <class E> static float QueryFloat(E member, float fallback = 0)
    {
        const std::string* const value = ValueOf(engine::EnumName(member));
        return value ? Helper::String2Float(*value) : fallback;
    }
    template <class E> static std::string QueryString(E member, std::string_view fallback = "")
    {
        const std::string* const value = ValueOf(engine::EnumName(member));
        return value ? *value : std::string(fallback);
    }
private:
    static const std::string* ValueOf(std::string_view key)
    {
        const auto found = s_values.find(key);
        return found == s_values.end() ? nullptr : &found->second;
    }

    static inline std::map<std::string, std::string, std::less<>> s_values;
};
} // namespace game
