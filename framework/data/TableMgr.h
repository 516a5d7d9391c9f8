#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "framework/data/Table.h"

namespace game {
struct TableConfig {
    static inline std::vector<TDTableMetaData> preLoadTableArray;   // tables that the game needs at start
    static inline std::vector<TDTableMetaData> delayLoadTableArray; // tables that are read on demand
};

// Reads tables on a background thread, one batch after another. The new rows become visible when the whole batch is
// done; a table whose file is missing or broken keeps its old ones. A fetched file only replaces the packed one if it
// has no errors.
class TableMgr : public TSingleton<TableMgr> {
public:
    Routine ReadAll(std::vector<TDTableMetaData> tables, Run<> finished = {});
    Routine PreReadAll(Run<> finished) { return ReadAll(TableConfig::preLoadTableArray, std::move(finished)); }
    void ReloadAll(); // all of both lists, synchronously

    // Returns contradictions between the current tables. Called when fetched ones are among them.
    static inline std::vector<std::string> (*faults)() = nullptr;

    bool isLoading() const { return !m_batch.expired(); }
    float tableReadProgress() const; // of the running batch, 0 to 1

    // Whether a text is a complete table: three header lines, at least one row, equally many columns everywhere, and a
    // line feed at the end.
    static bool isComplete(std::string_view text);
    static bool Has(std::string_view tableName);                  // packed, or fetched and sound
    static std::string fileDataCache(std::string_view tableName); // its text: the fetched one if that is sound
    static std::string PathOf(std::string_view tableName) { return "config/" + std::string(tableName) + ".txt"; }
    static constexpr std::string_view SIGNATURE_KEY = "table_seal_"; // prefix of the settings with tables' signatures
private:
    struct Batch {
        struct Result {
            const TDTableMetaData* table;
            TableOrigin origin;
            std::function<void()> install; // makes the rows current
        };

        std::vector<TDTableMetaData> tables;
        std::vector<Result> results;
        std::atomic<std::size_t> finishedCount = 0;

        bool ReadNext(); // false after the last table
        void Install();
    private:
        void Read(const TDTableMetaData& table);
        void RejectContradictory();
    };

    std::weak_ptr<const Batch> m_batch;
};
} // namespace game
