#include "framework/data/Table.h"

#include <gmock/gmock.h>

#include "engine/assets/Pack.h"
#include "framework/data/FileMgr.h"
#include "framework/data/TableChecks.h"
#include "framework/data/TableMgr.h"
#include "tests/framework/data/DataFolder.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace game {
namespace {
struct TDPlantConf {
    int id = 0;
    float growTime = 0;
    std::string icon;
    bool isWet = false;
    std::vector<int> needs;
    engine::Vec3 offset{0};
    ROW(TDPlantConf, id, growTime, icon, isWet, needs, offset)

    int needCount = 0;
    void Reset()
    {
        if (icon == "broken")
            throw std::runtime_error("no such icon");
        needCount = int(needs.size());
    }
};
using TDPlantConfTable = Table<TDPlantConf>;

struct TDWord {
    static constexpr std::string_view FILE = "words";
    static constexpr bool COLUMNS_BY_POSITION = true;
    std::string id, value;
    ROW(TDWord, id, value)
};

const std::string HEAD = "a\tb\tc\td\te\tf\tg\n"
                         "int\tstring\tfloat\tstring\tbool\tstring\tstring\n"
                         "Id\tNote\tGrowTime\tIcon\tIsWet\tNeeds\tOffset\n";

class TableTest : public DataFolder {};

TEST_F(TableTest, CellsFillTheFieldsOfTheirColumns)
{
    TDPlantConfTable::Reload(HEAD + "7\tignored\t1.5\tIcon_Oak\t1\t3;4||x\t0.5|1|-2\r\n"
                                    "8\t\tno number\t\t0\t\t\n"
                                    "9\tthe last line has no end");
    EXPECT_THAT(TakeWarnings(),
                ElementsAre("TDPlantConf: the last line isn't read because it doesn't end with a line feed"));
    ASSERT_EQ(TDPlantConfTable::count(), 2);
    const TDPlantConf& oak = *TDPlantConfTable::GetData(7);
    EXPECT_EQ(oak.growTime, 1.5f);
    EXPECT_EQ(oak.icon, "Icon_Oak");
    EXPECT_TRUE(oak.isWet);
    EXPECT_THAT(oak.needs, ElementsAre(3, 4, 0, 0));
    EXPECT_EQ(oak.offset, engine::Vec3(0.5f, 1, -2));
    EXPECT_EQ(oak.needCount, 4);
    EXPECT_EQ(TDPlantConfTable::GetData(8)->growTime, 0);
    EXPECT_THAT(TDPlantConfTable::GetData(8)->needs, IsEmpty());
}

TEST_F(TableTest, FirstOfDuplicateRowsWins)
{
    TDPlantConfTable::Reload("\t\nint\tstring\nId\tIcon\n1\tfirst\n1\tsecond\n2\tthird\n");
    EXPECT_THAT(TakeWarnings(), ElementsAre("Invaild,  TDPlantConfTable Id already exists 1"));
    EXPECT_EQ(TDPlantConfTable::GetData(1)->icon, "first");
    EXPECT_EQ(TDPlantConfTable::count(), 2);
    EXPECT_EQ(TDPlantConfTable::GetData(3), nullptr);
    EXPECT_THAT(TakeWarnings(), ElementsAre("Can't find key 3 in TDPlantConf"));
    EXPECT_EQ(TDPlantConfTable::Find(3), nullptr);
    EXPECT_THAT(TakeWarnings(), IsEmpty());
}

TEST_F(TableTest, BrokenFileReportsLineAndReplacesNothing)
{
    const struct {
        std::string text, fault;
    } cases[] = {
        {"", "it has no rows"},
        {"\n", "line 1 doesn't describe all columns"},
        {"a\tb\nint\tint\nId\n", "line 3 doesn't describe all columns"},
        {"\t\nint\tstring\nId\tIcon\n5\toak\n6\n", "line 5 has no cell for \"Icon\""},
        {"\t\nint\tstring\nId\tIcon\n5\tbroken\n", "line 4: no such icon"},
    };
    TDPlantConfTable::Reload("\t\nint\tstring\nId\tIcon\n1\toak\n");
    const TDPlantConf* const oak = TDPlantConfTable::GetData(1);
    for (const auto& [text, fault] : cases) {
        TDPlantConfTable::Reload(text);
        EXPECT_THAT(TakeWarnings(), ElementsAre("Parse table error TDPlantConf: " + fault));
        EXPECT_EQ(TDPlantConfTable::GetData(1), oak);
    }
    TDPlantConfTable::Reload("\t\nint\tstring\nId\tIcon\n1\telm\n");
    EXPECT_EQ(TDPlantConfTable::GetData(1)->icon, "elm");
    EXPECT_EQ(oak->icon, "oak") << "a reload must not invalidate rows in use";
}

// Otherwise the game would never start again, not even after a reinstallation.
TEST_F(TableTest, DamagedReplacementFallsBackToPackedTable)
{
    const std::string file = "config/PlantConf.txt", head = "\t\nint\tstring\nId\tIcon\n";
    engine::Files::Write(folder + "/content/" + file, head + "1\toak\n");
    engine::Pack::Mount(folder + "/content");
    TableConfig::preLoadTableArray = {TDPlantConfTable::metaData()};
    for (const std::string& text : {std::string(), std::string("noise"), head, head + "1\telm\n2\n",
                                    head + "1\telm\n1,000\telm\n", head + "1\telm\n2.5\telm\n", head + "1\telm|\n",
                                    head + "1\tbroken\n", std::string("\t\nint\tstring\nId\tIcno\n1\telm\n")}) {
        SCOPED_TRACE(text);
        TDPlantConfTable::Reload(head + "1\telm\n");
        engine::Files::Write(FilePath::persistentDataPath4Res() + file, text);
        engine::Pack::Mount(FilePath::persistentDataPath4Res()); // as the game does
        TableMgr::S().ReloadAll();
        EXPECT_EQ(TDPlantConfTable::GetData(1)->icon, "oak");
        EXPECT_THAT(TakeWarnings(), Contains(HasSubstr("is damaged and was kept")));
        EXPECT_EQ(TableMgr::fileDataCache("PlantConf"), head + "1\toak\n");
    }
    TableConfig::preLoadTableArray.clear();
    engine::Pack::Clear();
}

TEST_F(TableTest, InconsistentDownloadIsDeletedButLocalFileKept)
{
    const std::string file = "config/PlantConf.txt", head = "\t\nint\tstring\nId\tIcon\n";
    engine::Files::Write(folder + "/content/" + file, head + "1\toak\n");
    engine::Pack::Mount(folder + "/content");
    TableConfig::preLoadTableArray = {TDPlantConfTable::metaData()};
    TableMgr::faults = [] {
        const bool isElm = TDPlantConfTable::Find(1)->icon == "elm";
        return std::vector<std::string>(isElm, "elms have no price");
    };
    const std::string fetched = FilePath::persistentDataPath4Res() + file, external = folder + "/own/" + file;
    FileMgr::AddSearchPath(folder + "/own");
    for (const std::string& path : {fetched, external}) {
        engine::Files::Write(path, head + "1\telm\n");
        TableMgr::S().ReloadAll();
        EXPECT_EQ(TDPlantConfTable::GetData(1)->icon, "oak");
        EXPECT_EQ(engine::Files::Has(path), path == external);
        EXPECT_THAT(TakeWarnings(), Contains(HasSubstr("elms have no price")));
    }
    engine::Files::Write(external, head + "1\tash\n");
    TableMgr::S().ReloadAll();
    EXPECT_EQ(TDPlantConfTable::GetData(1)->icon, "ash");
    EXPECT_EQ(TableMgr::fileDataCache("PlantConf"), head + "1\tash\n");
    engine::Files::Delete(external);
    TableMgr::faults = nullptr;
    TableConfig::preLoadTableArray.clear();
    engine::Pack::Clear();
}

// Unused columns are normal, so they are reported only if a field has no column of its own.
TEST_F(TableTest, MisspeltColumnIsReported)
{
    TableChecks::areEnabled = true;
    TDPlantConfTable::Reload(HEAD + "7\t\t1\tIcon_Oak\t1\t\t\n");
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    std::string head = HEAD;
    head.replace(head.find("GrowTime"), 8, "GrwoTime");
    TDPlantConfTable::Reload(head + "7\t\t1\tIcon_Oak\t1\t\t\n");
    TableChecks::areEnabled = false;
    EXPECT_THAT(TakeWarnings(),
                ElementsAre("Found a new Field :Note In TDPlantConf", "Found a new Field :GrwoTime In TDPlantConf",
                            "Field :GrowTime  removed In TDPlantConf"));
}

TEST_F(TableTest, ColumnsCanBeMatchedByPosition)
{
    Table<TDWord>::Reload("\t\nstring\tstring\nKey\tEnglish\nHello\tGood day\n");
    EXPECT_EQ(Table<TDWord>::metaData().tableName, "words");
    EXPECT_EQ(Table<TDWord>::GetData("Hello")->value, "Good day");
}
} // namespace
} // namespace game
