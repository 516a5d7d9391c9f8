#include "framework/data/TableMgr.h"

#include <algorithm>

#include "engine/assets/Pack.h"
#include "engine/base/Team.h"
#include "engine/platform/Files.h"
#include "engine/platform/KeptFile.h"
#include "engine/scene/BackgroundWork.h"
#include "framework/data/FileMgr.h"

namespace game {
// The names stand in the third line.
static std::vector<std::string_view> ColumnsOf(std::string_view text)
{
    for (int line = 0; line < 2; ++line)
        text.remove_prefix(std::min(text.find('\n'), text.size() - 1) + 1);
    text = text.substr(0, text.find_first_of("\r\n"));
    std::vector<std::string_view> names;
    for (std::size_t end = 0; end != text.npos; text.remove_prefix(std::min(end, text.size() - 1) + 1)) {
        end = text.find('\t');
        names.push_back(text.substr(0, end));
    }
    return names;
}

// A table without one of its columns would leave the game without goods, or without prices.
static bool canReplace(std::string_view text, std::string_view packed)
{
    const std::vector<std::string_view> names = ColumnsOf(text);
    return std::ranges::all_of(ColumnsOf(packed),
                               [&names](std::string_view name) { return std::ranges::count(names, name) > 0; });
}

// A file that was fetched later and takes the place of the packed one. One that can't would keep the game from starting,
// now and for ever, so it leaves.
static std::optional<std::string> ReplacementOf(const std::string& name)
{
    const std::string path = FileMgr::FindFilePathInExteral(name);
    if (path.empty())
        return std::nullopt;
    std::optional<std::string> text = engine::Files::Read(path);
    const std::optional<std::string> packed = engine::Pack::ReadOldest(name);
    if (text && TableMgr::isWhole(*text) && (!packed || !TableMgr::isWhole(*packed) || canReplace(*text, *packed)))
        return text;
    engine::KeptFile::SetAside(path);
    return std::nullopt;
}

static std::optional<std::string> TableText(const std::string& name)
{
    std::optional<std::string> text = ReplacementOf(name);
    return text ? text : FileMgr::ReadPacked(name);
}

// The pack also lists what was fetched, and a damaged file may just have left.
bool TableMgr::Has(std::string_view tableName)
{
    return ReplacementOf(PathOf(tableName)) || engine::Pack::Read(PathOf(tableName));
}

bool TableMgr::isWhole(std::string_view text)
{
    std::ptrdiff_t tabs = -1;
    int lines = 0;
    for (; !text.empty(); ++lines) {
        const std::size_t end = text.find('\n');
        const std::ptrdiff_t width = std::ranges::count(text.substr(0, end), '\t');
        if (end == text.npos || (lines > 0 && width != tabs))
            return false;
        tabs = width;
        text.remove_prefix(end + 1);
    }
    return lines > 3 && tabs > 0;
}

bool TableMgr::Batch::ReadNext()
{
    if (finishedCount == tables.size())
        return false;
    const TDTableMetaData& table = tables[finishedCount];
    Guard(table.tableName, [&] {
        if (const auto text = TableText(PathOf(table.tableName)))
            results.push_back(table.onParse(*text));
    });
    return ++finishedCount < tables.size();
}

void TableMgr::Batch::PutInPlace()
{
    for (const auto& put : results)
        put();
}

Routine TableMgr::ReadAll(std::vector<TDTableMetaData> tables, Run<> finished)
{
    while (isLoading())
        co_await engine::NextFrame();
    const auto batch = std::make_shared<Batch>();
    batch->tables = std::move(tables);
    m_batch = batch;
    const engine::BackgroundWork reading(engine::Steps{[batch] { return batch->ReadNext(); }});
    while (!reading.isDone())
        co_await engine::NextFrame();
    batch->PutInPlace();
    m_batch.reset();
    finished();
}

void TableMgr::ReloadAll()
{
    Batch batch{TableConfig::preLoadTableArray};
    batch.tables.insert(batch.tables.end(), TableConfig::delayLoadTableArray.begin(),
                        TableConfig::delayLoadTableArray.end());
    while (batch.ReadNext())
        ;
    batch.PutInPlace();
}

float TableMgr::tableReadProgress() const
{
    const auto batch = m_batch.lock();
    return batch && !batch->tables.empty() ? float(batch->finishedCount) / float(batch->tables.size()) : 1;
}
} // namespace game
