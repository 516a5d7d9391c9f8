#include "framework/data/Table.h"

#include <algorithm>
#include <stdexcept>

namespace game::detail {
static int IndexOf(const auto& key, const auto& indices)
{
    const auto found = indices.find(key);
    return found == indices.end() ? -1 : found->second;
}

static int AddKeyTo(const auto& key, auto& indices, std::string_view rowClass)
{
    const int next = int(indices.size());
    if (indices.emplace(key, next).second)
        return next;
    Log::e("Invaild,  {1}Table Id already exists {0}", key, rowClass);
    return -1;
}

int TableRows::Find(int key) const { return IndexOf(key, m_numbers); }
int TableRows::Find(std::string_view key) const { return IndexOf(key, m_words); }
int TableRows::AddKey(int key) { return AddKeyTo(key, m_numbers, m_rowClass); }
int TableRows::AddKey(std::string_view key) { return AddKeyTo(key, m_words, m_rowClass); }

void TableRows::Read(TableReader reader, std::string_view rowClass)
{
    constexpr std::size_t FIRST = 4; // the line after the header
    m_rowClass = rowClass;
    for (std::size_t i = 0; reader.ReadRow(line(i)); ++i)
        try {
            Finish(i);
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(FIRST + i) + ": " + error.what());
        }
}

std::size_t CountLines(std::string_view text) { return std::size_t(std::ranges::count(text, '\n')) + 1; }

// False, with a log line, if it stopped early.
static bool ReadRows(const TableFile& file, TableRows& rows)
{
    try {
        rows.Read({file.text, file.fields, file.columns, file.origin}, file.fields.name);
        Log::i("Parse Success {0}", file.fields.name);
        return true;
    } catch (const std::exception& error) {
        Log::e("Parse table error TD{0}: {1}", file.name, error.what());
        return false;
    }
}

std::function<void()> ReadTable(const TableFile& file, std::unique_ptr<TableRows> rows, TableVersions& versions)
{
    const bool isComplete = ReadRows(file, *rows);
    if (!isComplete && file.origin == TableOrigin::Fetched)
        return {};
    return [rows = std::shared_ptr<const TableRows>(std::move(rows)), isComplete, &versions] {
        if (isComplete || versions.back()->count() == 0) // the old rows are better than half of the new ones
            versions.push_back(rows);
    };
}
} // namespace game::detail
