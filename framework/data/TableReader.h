#pragma once
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
enum class TableOrigin { Packed, Fetched }; // packed ones were checked when they were packed

// Reads the rows of a table file with tab-separated cells. The first line defines the number of columns, the second
// holds their types, the third their names; then come the rows. Every line ends with a line feed, including the last.
// There are no quotes or escapes. Invalid numbers read as 0. List entries and vector components are separated by "|" or
// ";", vector components also by ",".
class TableReader {
public:
    enum class Columns {
        ByName,    // column "CostVal" fills the field costVal
        ByPosition // columns fill the fields in order
    };

    // Like ReadRow, throws std::runtime_error if a line or cell is missing, or a fetched cell doesn't fit its column.
    TableReader(std::string_view text, const engine::FieldList& fields, Columns columns = Columns::ByName,
                TableOrigin origin = TableOrigin::Packed);

    bool ReadRow(void* row); // false after the last
private:
    bool ReadLine();
    void CheckCell(std::string_view cell, const engine::Field& field) const;
    void FindColumns(const engine::FieldList& fields, Columns columns, std::size_t count);

    struct Column {
        std::size_t index;
        const engine::Field* field;
    };

    std::string_view m_rest, m_table;
    TableOrigin m_origin;
    int m_line = 0;
    std::vector<std::string_view> m_cells; // of the current line
    std::vector<Column> m_columns;         // columns with a matching field
};
} // namespace game
