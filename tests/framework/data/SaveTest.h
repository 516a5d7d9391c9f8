#pragma once
#include <filesystem>

#include "framework/data/DataClassHandler.h"
#include "framework/data/SaveFile.h"
#include "tests/framework/data/DataFolder.h"

namespace game {
struct Stock {
    int id = 0;
    std::int64_t amount = 0;
    std::string name;
    RECORD(Stock, id, amount, name)
};

class FarmData : public IDataClass {
public:
    int day = 0, version = 0;
    std::vector<Stock> stocks;
    RECORD(FarmData, day, version, stocks)
    static inline int s_oldest = 2; // oldest version that is still accepted

    void InitWithEmptyData() override { version = 2; }
    void OnDataLoadFinish() override;
};
using Farm = DataClassHandler<FarmData>;

inline void FarmData::OnDataLoadFinish()
{
    if (day > 99'999)
        throw std::runtime_error("no such day");
    if (version < s_oldest)
        Farm::ResetAsNew(); // destroys this document
}

// Tests use FarmData, a small save document. After Restart(), Load reads its file again.
class SaveTest : public DataFolder {
protected:
    SaveTest() { Restart(); }
    ~SaveTest() override { Restart(); }

    static void Restart()
    {
        Farm::document().Unload();
        engine::FreeDestroyed();
    }
    static bool Save(bool force = false)
    {
        Farm::Save(force);
        return Farm::document().Finish();
    }
    static void SaveDay(int day)
    {
        Farm::Load();
        Farm::data().day = day;
        EXPECT_TRUE(Save());
    }
    static void WriteSave(const std::string& text) { EXPECT_TRUE(SaveFile::Write({{"FarmData", text}})); }
    int CountFiles(std::string_view ending) const
    {
        int count = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            count += entry.path().string().find(ending) != std::string::npos;
        return count;
    }
};
} // namespace game
