#pragma once
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
enum class TableOrigin { Packed, Fetched }; // a packed one was checked when it was packed

// Reads the rows of a table file: lines of cells between tabs. The first line tells by its cells how many columns there
// are, the second their types, the third their names; then come the rows. Every line ends with a line feed, the last
// one too. A cell is what stands between two tabs, without quotes or escapes. What is no number reads as 0. The entries
// of a list and the numbers of a vector stand between "|" or ";", a vector's also between ",".
class TableReader {
public:
    enum class Columns {
        ByName,
        ByPlace
    }; // the column "CostVal" belongs to the field costVal | the first to the first

    // Throws std::runtime_error, as ReadRow does, when a line or a cell is missing, or a fetched cell doesn't fit its column.
    TableReader(std::string_view text, const engine::FieldList& fields, Columns columns = Columns::ByName,
                TableOrigin origin = TableOrigin::Packed);

    bool ReadRow(void* row); // false after the last
private:
    bool ReadLine();
    void Judge(std::string_view cell, const engine::Field& field) const;
    void FindColumns(const engine::FieldList& fields, Columns columns, std::size_t count);

    struct Column {
        std::size_t place;
        const engine::Field* field;
    };

    std::string_view m_rest, m_table;
    TableOrigin m_origin;
    int m_line = 0;
    std::vector<std::string_view> m_cells; // of the line read last
    std::vector<Column> m_columns;         // those that a field knows
};
} // namespace game
