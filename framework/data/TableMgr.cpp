#include "framework/data/TableMgr.h"

#include <algorithm>

#include "engine/base/Team.h"
#include "engine/platform/Files.h"
#include "engine/platform/KeptFile.h"
#include "engine/scene/BackgroundWork.h"
#include "framework/data/FileMgr.h"

namespace game {
// A replacement that can't be used would keep the game from starting, now and for ever. The packed table serves then.
static std::optional<std::string> TextOf(const std::string& name)
{
    const std::string replacement = FileMgr::FindFilePathInExteral(name);
    if (replacement.empty())
        return FileMgr::ReadPacked(name);
    std::optional<std::string> text = engine::Files::Read(replacement);
    if (text && TableMgr::isWhole(*text))
        return text;
    engine::KeptFile::SetAside(replacement);
    return FileMgr::ReadPacked(name);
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
        if (const auto text = TextOf(PathOf(table.tableName)))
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
