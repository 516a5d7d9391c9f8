/*
 * Measures how long saving a large document and reading the packed tables take. SaveEachDay loads
 * a LateWorld in a temporary folder, then changes and saves it once per iteration. The finish
 * function it receives decides whether waiting for the disk is part of the measured time.
 * ReadAllTables is independent of this and parses each text file below config/ into the same table
 * type.
 */
#include <filesystem>

#include <benchmark/benchmark.h>

#include "engine/assets/Pack.h"
#include "engine/platform/Files.h"
#include "framework/data/DataClassHandler.h"
#include "framework/data/FileMgr.h"
#include "framework/data/Table.h"

namespace game {
namespace {
// The size of a late-game save: 60 buildings, 2,000 items.
struct Item {
    int itemType = 3, count = 0;
    std::int64_t total = 0;
    RECORD(Item, itemType, count, total)
};
struct Building {
    int id = 0, level = 40, workers = 8;
    float progress = 0.5f;
    std::string name = "Build_Factory_Copper5";
    engine::DateTime opened = engine::DateTime::Of(2026, 6, 1);
    // 33 items in each of the 60 buildings make 1,980 in all.
    std::vector<Item> items = std::vector<Item>(33);
    std::map<int, int> upgrades{{1, 40}, {2, 39}, {3, 38}, {4, 37}};
    RECORD(Building, id, level, workers, progress, name, opened, items, upgrades)
};
class LateWorld : public IDataClass {
public:
    int day = 0;
    std::vector<Building> buildings = std::vector<Building>(60);
    RECORD(LateWorld, day, buildings)
};
using World = DataClassHandler<LateWorld>;

void SaveEachDay(benchmark::State& state, void (*finish)(benchmark::State& state))
{
    const std::string folder = std::filesystem::temp_directory_path() / "tidewood-bench";
    engine::Files::SetDataFolder(folder);
    World::Load();
    for (auto _ : state) {
        // Changes the document, so each iteration has something new to save.
        ++World::data().day;
        World::Save();
        finish(state);
    }
    std::filesystem::remove_all(folder);
}

// How long a save blocks the game. The file is written in the background.
void Save(benchmark::State& state)
{
    SaveEachDay(state, [](benchmark::State& timer) {
        // Waits outside the measured time, so that a write still running doesn't slow down the
        // next save.
        timer.PauseTiming();
        World::document().Finish();
        timer.ResumeTiming();
    });
}
BENCHMARK(Save)->Unit(benchmark::kMillisecond);

void SaveAndWaitForTheDisk(benchmark::State& state)
{
    SaveEachDay(state, [](benchmark::State&) { World::document().Finish(); });
}
// Real time is needed because a thread that waits for the disk uses hardly any processor time.
BENCHMARK(SaveAndWaitForTheDisk)->Unit(benchmark::kMillisecond)->UseRealTime();

// Reads every cell as text, which is slower than the numbers that most cells hold.
struct TDAny {
    static constexpr bool COLUMNS_BY_POSITION = true;
    std::string id, b, c, d, e, f, g, h, i, j, k, l;
    ROW(TDAny, id, b, c, d, e, f, g, h, i, j, k, l)
};

void ReadAllTables(benchmark::State& state)
{
    Log::SetLevel(LogLevel::None);
    engine::Pack::Mount("content");
    int rows = 0;
    for (auto _ : state) {
        // Starts again in each pass, so the reported counter is the rows of one pass and not the
        // sum of all 20.
        rows = 0;
        for (const std::string& path : engine::Pack::List("config/", ".txt")) {
            Table<TDAny>::Reload(*FileMgr::ReadSync(path));
            rows += Table<TDAny>::count();
        }
    }
    state.counters["rows"] = rows;
    engine::Pack::Clear();
}
BENCHMARK(ReadAllTables)->Unit(benchmark::kMillisecond)->Iterations(20);
} // namespace
} // namespace game
