#include "framework/data/TableMgr.h"

#include "engine/scene/BackgroundWork.h"
#include "framework/data/FileMgr.h"

namespace game {
void TableMgr::Batch::Read()
{
    for (const TDTableMetaData& table : tables) {
        Guard(table.tableName, [&] {
            if (const auto text = FileMgr::ReadSync(PathOf(table.tableName)))
                results.push_back(table.onParse(*text));
        });
        ++finishedCount;
    }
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
    const engine::BackgroundWork reading([batch] { batch->Read(); });
    while (!reading.isDone())
        co_await engine::NextFrame();
    batch->PutInPlace();
    m_batch.reset();
    finished();
}

void TableMgr::ReloadAll()
{
    Batch batch{TableConfig::preLoadTableArray};
    batch.Read();
    batch.PutInPlace();
}

float TableMgr::tableReadProgress() const
{
    const auto batch = m_batch.lock();
    return batch && !batch->tables.empty() ? float(batch->finishedCount) / float(batch->tables.size()) : 1;
}
} // namespace game
