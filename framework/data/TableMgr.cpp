#include "framework/data/TableMgr.h"

#include <algorithm>

#include "engine/assets/Pack.h"
#include "engine/base/ThreadPool.h"
#include "engine/platform/BackedUpFile.h"
#include "engine/platform/Files.h"
#include "engine/scene/BackgroundWork.h"
#include "framework/core/Log.h"
#include "framework/data/FileMgr.h"

namespace game {
using engine::Files;

// The third line holds the names.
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

// A missing column would leave the game without goods, or without prices.
static bool canReplace(std::string_view text, std::string_view packed)
{
    const std::vector<std::string_view> names = ColumnsOf(text);
    return std::ranges::all_of(ColumnsOf(packed),
                               [&names](std::string_view name) { return std::ranges::count(names, name) > 0; });
}

// Removes an unusable fetched file, which would fail at every start. Files in other search paths are left alone.
static void DiscardFetched(const std::string& name)
{
    const std::string path = FileMgr::FindFilePathInExteral(name);
    if (path != FilePath::Inside(FilePath::persistentDataPath4Res(), name))
        Log::w("\"{0}\" is unusable: using the packed table", path);
    else if (Files::Read(path) == Files::Read(path + ".bad1")) // the same file was fetched again
        Files::Delete(path);
    else
        engine::BackedUpFile::RenameDamaged(path);
}

// The text of a fetched file, if it may replace the packed one.
static std::optional<std::string> ReplacementOf(const std::string& name)
{
    const std::string path = FileMgr::FindFilePathInExteral(name);
    if (path.empty())
        return std::nullopt;
    std::optional<std::string> text = Files::Read(path);
    const std::optional<std::string> packed = engine::Pack::ReadOldest(name);
    if (text && TableMgr::isComplete(*text) &&
        (!packed || !TableMgr::isComplete(*packed) || canReplace(*text, *packed)))
        return text;
    DiscardFetched(name);
    return std::nullopt;
}

// Reads from the pack, because its index may still list a damaged file that ReplacementOf has removed.
bool TableMgr::Has(std::string_view tableName)
{
    return ReplacementOf(PathOf(tableName)) || engine::Pack::Read(PathOf(tableName));
}

std::string TableMgr::fileDataCache(std::string_view tableName)
{
    const std::string name = PathOf(tableName);
    const std::optional<std::string> fetched = ReplacementOf(name);
    return fetched ? *fetched : FileMgr::ReadPacked(name).value_or("");
}

bool TableMgr::isComplete(std::string_view text)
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
    Guard(table.tableName, [&] { Read(table); });
    return ++finishedCount < tables.size();
}

void TableMgr::Batch::Read(const TDTableMetaData& table)
{
    const std::string name = PathOf(table.tableName);
    const std::optional<std::string> fetched = ReplacementOf(name);
    if (std::function<void()> install = fetched ? table.onParse(*fetched, TableOrigin::Fetched) : nullptr)
        return results.push_back({&table, TableOrigin::Fetched, std::move(install)});
    if (fetched)
        DiscardFetched(name);
    if (const auto text = FileMgr::ReadPacked(name))
        results.push_back({&table, TableOrigin::Packed, table.onParse(*text, TableOrigin::Packed)});
}

void TableMgr::Batch::Install()
{
    for (const Result& result : results)
        result.install();
    if (faults && std::ranges::count(results, TableOrigin::Fetched, &Result::origin) > 0)
        RejectContradictory();
}

// Tables that are valid on their own may contradict each other. Drops each fetched one that adds faults.
void TableMgr::Batch::RejectContradictory()
{
    std::vector<std::string> known = faults();
    for (const Result& result : results) {
        const std::string name = PathOf(result.table->tableName);
        const auto packed = result.origin == TableOrigin::Packed ? std::nullopt : engine::Pack::ReadOldest(name);
        if (known.empty() || !packed)
            continue;
        result.table->onParse(*packed, TableOrigin::Packed)();
        if (std::vector<std::string> left = faults(); left.size() < known.size()) {
            Log::w("The downloaded table {0} contradicts others: {1}", name, known.front());
            DiscardFetched(name);
            known = std::move(left);
        } else {
            result.install();
        }
    }
}

Routine TableMgr::ReadAll(std::vector<TDTableMetaData> tables, Run<> finished)
{
    while (isLoading())
        co_await engine::NextFrame();
    const auto batch = std::make_shared<Batch>();
    batch->tables = std::move(tables);
    m_batch = batch;
    const engine::BackgroundWork reading("tables", engine::Steps{[batch] { return batch->ReadNext(); }});
    while (!reading.isDone())
        co_await engine::NextFrame();
    batch->Install();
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
    batch.Install();
}

float TableMgr::tableReadProgress() const
{
    const auto batch = m_batch.lock();
    return batch && !batch->tables.empty() ? float(batch->finishedCount) / float(batch->tables.size()) : 1;
}
} // namespace game
