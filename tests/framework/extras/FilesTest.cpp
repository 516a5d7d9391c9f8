#include <gmock/gmock.h>

#include "engine/assets/Pack.h"
#include "framework/data/EncryptUtil.h"
#include "framework/data/FileMgr.h"
#include "framework/extras/core/PathHelper.h"
#include "framework/extras/data/FileStreams.h"
#include "framework/extras/data/ProjectPathConfig.h"
#include "framework/extras/data/RecordFiles.h"
#include "framework/extras/ui/CaptureHelper.h"
#include "tests/framework/data/DataFolder.h"

using engine::Files, testing::ElementsAre;

namespace game {
namespace {
struct Item {
    std::string name;
    std::int64_t count = 0;
    float price = 0;
    bool isSold = false;
    RECORD(Item, name, count, price, isSold)
    bool operator==(const Item&) const = default;
};
struct Stock {
    std::vector<Item> items;
    std::map<std::string, int> places;
    RECORD(Stock, items, places)
    bool operator==(const Stock&) const = default;
};
const Stock SAMPLE{{{"a <b> & \"c\"\n", 1LL << 40, 0.25f, true}, {}}, {{"up & down", -3}}};
class ExtraFilesTest : public DataFolder {};
} // namespace

TEST(RecordFiles, XmlAndBinaryRoundTripAndRejectDamage)
{
    const auto roundTrips = [](const std::string& text, bool (*read)(std::string_view, Stock&)) {
        Stock stock;
        EXPECT_TRUE(read(text, stock));
        EXPECT_EQ(stock, SAMPLE);
        for (std::size_t length = 0; length + 2 < text.size(); ++length) { // the final newline may be missing
            Stock untouched = SAMPLE;
            EXPECT_FALSE(read(text.substr(0, length), untouched)) << length;
            EXPECT_EQ(untouched, SAMPLE);
        }
    };
    roundTrips(RecordFiles::ToXml(SAMPLE), &RecordFiles::FromXml<Stock>);
    roundTrips(RecordFiles::ToBinary(SAMPLE), &RecordFiles::FromBinary<Stock>);
    std::string deep;
    for (int i = 0; i < 100'000; ++i)
        deep += "<value name=\"\" kind=\"array\">";
    Stock stock;
    EXPECT_FALSE(RecordFiles::FromXml(deep, stock));
}

TEST(EncryptUtil, DigestsMatchKnownValues)
{
    using enum EncryptUtil::Sum;
    EXPECT_EQ(EncryptUtil::Digest("abc", MD5), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(EncryptUtil::Digest("abc", SHA1), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(EncryptUtil::Digest("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(EncryptUtil::Digest("what do ya want for nothing?", "Jefe"), // RFC 4231
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}

TEST_F(ExtraFilesTest, DownloadedPackReplacesBundledOne)
{
    using Paths = ProjectPathConfig;
    EXPECT_EQ(Paths::AssetBundleName2Url("ships"), "Assets/ships");
    EXPECT_EQ(TakeWarnings().size(), 2u) << "both files are missing, so the defaults apply";
    const std::string path = Paths::AssetBundleName2ExterUrl("ships");
    Files::Write(path, "newer");
    EXPECT_EQ(Files::Read(Paths::AssetBundleName2Url("ships")), "newer");
    EXPECT_EQ(Paths::AssetBundleName2ExterUrl("../../settings.json"), "");
    EXPECT_EQ(Paths::AssetBundleUrl2Name("Assets/ships"), "ships");
    EXPECT_EQ(Paths::ResourcesPath2Path(Paths::S().m_AppConfigPath), "Config/AppConfig");
    Paths::Reset();
}

TEST_F(ExtraFilesTest, PortraitIsSavedAsPngUnderItsName)
{
    const engine::Picture portrait{1, 1, {90, 80, 70, 255}};
    for (const auto& [name, file] : {std::pair{"Otto", "Otto.png"}, std::pair{"Ada.PNG", "Ada.PNG"}}) {
        EXPECT_TRUE(PortraitSaver::Save(name, portrait));
        EXPECT_TRUE(Files::Read(FilePath::GetPersistentPath("portrait/") + file)) << file;
        PortraitSaver::Delete(name);
        EXPECT_FALSE(PortraitSaver::Load(name));
    }
}

TEST(EncryptUtil, VerifiesSignatureOfAnotherProgram)
{
    const std::string key = "4TjnpwLphalU+sF6oAGOsq3vw5hrwk4Nj/3IYn/Q7M0=",
                      proof =
                          "RTROB1e2z6qRXV7p+lYYZg4AjYnNaJ1eWxM4oh42a21cozlJbbDgknwW2CPmC1SlWE9+ky3JRiPVgOGlZYhDCQ==";
    EXPECT_TRUE(EncryptUtil::isSigned("prices\n7\n1,2,3\n", proof, key));
    EXPECT_FALSE(EncryptUtil::isSigned("prices\n8\n1,2,3\n", proof, key));
    EXPECT_FALSE(EncryptUtil::isSigned("prices\n7\n1,2,3\n", key, proof));
    EXPECT_FALSE(EncryptUtil::isSigned("", "", ""));
}

TEST_F(ExtraFilesTest, FilesAreFoundInAllSearchPaths)
{
    for (const char* const path : {"/extra/config/a.txt", "/extra/deep/config/a.txt", "/extra/config/b.txt"})
        Files::Write(folder + path, "extra");
    Files::Write(FilePath::persistentDataPath4Res() + "config/b.txt", "fetched");
    FileMgr::AddSearchPath(folder + "/extra");
    EXPECT_EQ(FileMgr::ReadSync("config/a.txt"), "extra");
    EXPECT_EQ(FileMgr::ReadSync("config/b.txt"), "fetched");
    EXPECT_EQ(FileMgr::FindFilePathInExteral("../settings.json"), "");
    EXPECT_THAT(PathHelper::GetFileInFolder(folder + "/extra", "a.txt"),
                ElementsAre(folder + "/extra/config/a.txt", folder + "/extra/deep/config/a.txt"));
    EXPECT_THAT(PathHelper::GetFolderInFolder(folder + "/extra", "config"),
                ElementsAre(folder + "/extra/config", folder + "/extra/deep/config"));
    EXPECT_EQ(PathHelper::GetParentDir("a/b/c", 2), "a");
    EXPECT_EQ(PathHelper::GetParentDir("a/b/c", 0), "a/b/c");
}

TEST_F(ExtraFilesTest, StreamReadsLinesFromDiskAndPack)
{
    Files::Write(folder + "/content/config/words.txt", "one\ntwo\n");
    Files::Write(folder + "/content/ui/Panel.json", "{}");
    engine::Pack::Mount(folder + "/content");
    const std::vector<std::string> inside = FileStreams::GetFileInInner(".txt");
    ASSERT_THAT(inside, ElementsAre(testing::EndsWith(".apk/!/assets/config/words.txt")));
    for (const std::string& path : {inside[0], folder + "/content/config/words.txt"}) {
        const auto stream = FileStreams::OpenReadStream(path);
        ASSERT_TRUE(stream) << path;
        std::string line;
        for (const char* const expected : {"one", "two"}) {
            std::getline(*stream, line);
            EXPECT_EQ(line, expected);
        }
    }
    for (const std::string& none : {std::string(), folder, folder + "/none"})
        EXPECT_FALSE(FileStreams::OpenReadStream(none)) << none;
    EXPECT_THAT(TakeWarnings(), testing::IsEmpty());
    EXPECT_FALSE(FileStreams::OpenReadStream("tidewood.apk/!/assets/none"));
    EXPECT_THAT(TakeWarnings(), ElementsAre("Can't Find File tidewood.apk/!/assets/none"));
    engine::Pack::Clear();
}
} // namespace game
