#include <gmock/gmock.h>

#include "engine/assets/Pack.h"
#include "engine/assets/Picture.h"
#include "engine/assets/Png.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/Clock.h"
#include "engine/platform/Web.h"
#include "engine/scene/Frame.h"
#include "framework/data/ResLoader.h"
#include "framework/data/TableMgr.h"
#include "framework/extras/Extras.h"
#include "framework/extras/core/GeoHelper.h"
#include "framework/extras/data/NetRes.h"
#include "framework/extras/data/ResDownloader.h"
#include "tests/framework/data/DataFolder.h"
#include "tests/framework/extras/WebServer.h"

using testing::ElementsAre, testing::IsEmpty, testing::UnorderedElementsAre;

namespace game {
namespace {
struct TDFish {
    int id = 0;
    std::string name;
    ROW(TDFish, id, name)
};

class NetworkTest : public DataFolder {
protected:
    NetworkTest()
    {
        engine::Clock::Restart(engine::DateTime::Of(2026, 6, 1));
        engine::Frame::SetStepped(true);
        RegisterExtrasTypes();
        engine::Web::AllowLocal(true);
    }
    ~NetworkTest() override
    {
        engine::Web::AllowLocal(false);
        engine::Web::Stop();
        engine::Frame::Reset();
        engine::Pack::Clear();
    }

    bool RunUntil(const std::function<bool()>& isTrue)
    {
        for (int i = 0; i < 4000 && !isTrue(); ++i) {
            engine::Frame::Run(engine::Frame::STEPPED);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return isTrue();
    }
    // Loads the resources and returns their names, with + for success and - for failure.
    std::vector<std::string> Load(ResLoader& loader, const std::vector<std::string>& names)
    {
        std::vector<std::string> reported;
        bool isFinished = false;
        for (const std::string& name : names)
            loader.Add2Load(name, {&owner, [&reported](bool isGood, IRes& res) {
                                       reported.push_back((isGood ? "+" : "-") +
                                                          res.name().substr(res.name().rfind('/') + 1));
                                   }});
        loader.LoadAsync({&owner, [&isFinished] { isFinished = true; }});
        EXPECT_TRUE(RunUntil([&isFinished] { return isFinished; }));
        return reported;
    }
    std::string MakePicture(int width, int height) const
    {
        const std::string path = folder + "/made.png";
        engine::SavePng(path, width, height,
                        std::vector<std::uint8_t>(std::size_t(width) * std::size_t(height) * 4, 90));
        return engine::Files::Read(path).value();
    }

    Object owner;
    WebServer server;
};

TEST_F(NetworkTest, DownloadsAreSharedAndInvalidAnswersRejected)
{
    const std::string picture = MakePicture(8, 4);
    std::string huge = MakePicture(8, 8); // its header claims 8000 x 8000 pixels
    huge.replace(16, 8, std::string("\0\0\x1f\x40\0\0\x1f\x40", 8));
    server.Begin({{"boat.png", WebServer::File(picture)},
                  {"news", WebServer::File("Hello")},
                  {"cut.png", WebServer::File(picture).substr(0, WebServer::File(picture).size() - 9)},
                  {"page.png", WebServer::File("<html>Please log in</html>")},
                  {"huge.png", WebServer::File(huge)},
                  {"endless", "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + std::string(9 << 20, 'a')},
                  {"away", "HTTP/1.1 302 Found\r\nLocation: http://127.0.0.1/boat.png\r\nContent-Length: 0\r\n\r\n"}});
    const auto image = [this](const std::string& path) { return NetRes::IMAGE + server.address(path); };
    const Pooled<ResLoader> first = ResLoader::Allocate("first"), second = ResLoader::Allocate("second");
    EXPECT_THAT(Load(*first, {image("boat.png"), NetRes::TEXT + server.address("news")}),
                UnorderedElementsAre("+boat.png", "+news"));
    EXPECT_THAT(Load(*second, {image("boat.png")}), ElementsAre("+boat.png"));
    EXPECT_EQ(server.requests, 2) << "each address should be downloaded once";
    const auto shown = first->LoadSync<engine::Picture>(image("boat.png"));
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->width, 8);
    EXPECT_EQ(shown, second->LoadSync<engine::Picture>(image("boat.png")));
    EXPECT_EQ(first->LoadSync<NetText>(NetRes::TEXT + server.address("news"))->text, "Hello");
    EXPECT_THAT(
        Load(*first, {image("cut.png"), image("page.png"), image("huge.png"), image("away"), image("nowhere"),
                      NetRes::TEXT + server.address("endless"), "NetImage:file:///etc/hostname"}),
        UnorderedElementsAre("-cut.png", "-page.png", "-huge.png", "-away", "-nowhere", "-endless", "-hostname"));
    EXPECT_FALSE(first->LoadSync<engine::Picture>(image("page.png")))
        << "a failed download must not return a placeholder";
    engine::Web::SetOffline(true);
    EXPECT_THAT(Load(*first, {image("news")}), ElementsAre("-news"));
    engine::Web::SetOffline(false);
    EXPECT_THAT(TakeWarnings(), IsEmpty()) << "network errors must not be logged";
}

TEST_F(NetworkTest, CountryIsReportedIfKnown)
{
    server.Begin({{"json", WebServer::File(R"({"status": "success", "country": "Norway", "countryCode": "NO"})")},
                  {"fail", WebServer::File(R"({"status": "fail"})")}});
    std::vector<std::string> reported;
    for (const std::string path : {"json", "fail", "nowhere"}) {
        const std::size_t before = reported.size();
        GeoHelper::Check(server.address(path), {&owner, [&reported](const std::optional<GeoData>& data) {
                                                    reported.push_back(data ? data->countryCode : "-");
                                                }});
        EXPECT_TRUE(RunUntil([&] { return reported.size() > before; }));
    }
    EXPECT_THAT(reported, ElementsAre("NO", "-", "-"));
    EXPECT_EQ(GeoHelper::data()->country, "Norway") << "the last known country should be kept";
    EXPECT_THAT(TakeWarnings(),
                ElementsAre(testing::StartsWith(">>>>>>>>>>>200"), testing::StartsWith(">>>>>>>>>>>404")));
}

TEST_F(NetworkTest, LocalSoundsAreReadOnlyFromTheDataFolder)
{
    engine::Pack::Mount("content");
    engine::Files::Write(folder + "/own/hit.ogg",
                         engine::Pack::Read(engine::Pack::Find("get_gem", ".ogg")).value_or(""));
    const Pooled<ResLoader> loader = ResLoader::Allocate("sounds");
    EXPECT_THAT(Load(*loader, {"LocalMusic:own/hit.ogg", "LocalMusic:../hit.ogg", "LocalMusic:/etc/hostname"}),
                UnorderedElementsAre("+hit.ogg", "-hit.ogg", "-hostname"));
    EXPECT_GT(loader->LoadSync<engine::AudioClip>("LocalMusic:own/hit.ogg")->seconds(), 0);
}

TEST_F(NetworkTest, DownloadedTableReplacesPackedOneUnlessBroken)
{
    const std::string head = "id\tname\nint\tstring\nId\tName\n";
    engine::Files::Write(folder + "/content/config/Fish.txt", head + "1\tcod\n");
    engine::Pack::Mount(folder + "/content");
    TableConfig::preLoadTableArray = {Table<TDFish>::metaData()};
    const auto nameNow = [] {
        TableMgr::S().ReloadAll();
        return Table<TDFish>::GetData(1)->name;
    };
    EXPECT_EQ(nameNow(), "cod");
    const std::string next = WebServer::File(head + "1\ttrout\n");
    server.Begin({{"Fish.txt", next},
                  {"cut.txt", next.substr(0, next.size() - 4)},
                  {"half.txt", WebServer::File(head + "1\tsha")},
                  {"page.txt", WebServer::File("<html>\n")}});
    const Pooled<ResLoader> loader = ResLoader::Allocate("tables");
    const auto fetch = [&](const std::string& name, const std::string& to = "config/Fish.txt") {
        HotUpdateRes::SetUpdateInfo(name, {server.address(name), to, &TableMgr::isComplete});
        return Load(*loader, {HotUpdateRes::PREFIX_KEY + name}).front().front();
    };
    for (const char* name : {"cut.txt", "half.txt", "page.txt", "nowhere.txt"}) {
        EXPECT_EQ(fetch(name), '-') << name;
        EXPECT_EQ(nameNow(), "cod") << name;
    }
    EXPECT_EQ(fetch("Fish.txt"), '+');
    EXPECT_EQ(nameNow(), "trout");
    EXPECT_EQ(fetch("cut.txt"), '-');
    EXPECT_EQ(nameNow(), "trout") << "the last valid table should be kept";
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    for (const char* outside : {"../Fish.txt", "/Fish.txt", "config/../../Fish.txt", ""}) {
        EXPECT_FALSE(ResDownloader::S().AddDownloadTask({server.address("Fish.txt"), outside, {}}, {})) << outside;
    }
    TakeWarnings();
}
} // namespace
} // namespace game
