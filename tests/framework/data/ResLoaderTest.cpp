#include "framework/data/ResLoader.h"

#include <gmock/gmock.h>

#include "engine/assets/Pack.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "framework/data/SceneMgr.h"
#include "tests/framework/data/DataFolder.h"

using testing::ElementsAre, testing::IsEmpty;

namespace game {
namespace {
class ResLoaderTest : public DataFolder {
protected:
    ResLoaderTest()
    {
        engine::Clock::Restart(engine::DateTime::Of(2026, 6, 1));
        engine::Frame::SetStepped(true);
        for (const std::string name : {"Boat", "Truck", "Crane"})
            engine::Files::Write(folder + "/content/" + name + ".json", "{\"name\":\"" + name + "\"}");
        engine::Pack::Mount(folder + "/content");
    }
    ~ResLoaderTest() override
    {
        engine::Frame::Reset();
        engine::Pack::Clear();
    }
    Callback<bool, IRes&> Note()
    {
        return {&owner,
                [this](bool isGood, IRes& res) { told.push_back(res.name() + (isGood ? " came" : " failed")); }};
    }

    Object owner;
    std::vector<std::string> told;
    Pooled<ResLoader> loader = ResLoader::Allocate("test");
};

TEST_F(ResLoaderTest, BatchContinuesAfterMissingResource)
{
    loader->Add2Load("Boat", Note());
    loader->Add2Load("Whale", Note());
    loader->Add2Load("Truck", Note());
    loader->Add2Load("Resources/UI/Crane", Note(), false);
    EXPECT_FALSE(loader->Add2Load(""));
    loader->LoadAsync({&owner, [this] { told.push_back("all"); }});
    EXPECT_THAT(told, IsEmpty());
    engine::Frame::Run(engine::Frame::STEPPED);
    engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(told, ElementsAre("Resources/UI/Crane came", "Boat came", "Whale failed", "Truck came", "all"));
    EXPECT_THAT(TakeWarnings(), ElementsAre("Res Name Is Null.", "Failed to Load Res:Whale"));
    EXPECT_FALSE(loader->IsAllResLoadSuccess());
    loader->Add2Load("Boat", Note());
    EXPECT_EQ(told.back(), "Boat came") << "a loaded resource should be reported immediately";
}

TEST_F(ResLoaderTest, SyncLoadWorksDuringAsyncLoad)
{
    loader->Add2Load("Boat", Note());
    loader->LoadAsync({&owner, [this] { told.push_back("all"); }});
    EXPECT_TRUE(loader->LoadSync<engine::Template>("Boat"));
    engine::Frame::Run(engine::Frame::STEPPED);
    engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(told, ElementsAre("Boat came", "all"));
}

TEST_F(ResLoaderTest, ReleasingTheLastResourceCancelsCallbacks)
{
    loader->Add2Load("Boat", Note());
    loader->LoadAsync({&owner, [this] { told.push_back("all"); }});
    loader->ReleaseRes("Boat");
    for (int i = 0; i < 3; ++i)
        engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(told, IsEmpty());
}

TEST_F(ResLoaderTest, ListenerMayReleaseTheLoader)
{
    for (const std::string name : {"Boat", "Truck"})
        loader->Add2Load(name, {&owner, [this](bool, IRes& res) {
                                    told.push_back(res.name());
                                    loader = nullptr;
                                }});
    loader->LoadAsync({&owner, [this] { told.push_back("all"); }});
    for (int i = 0; i < 3; ++i)
        engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(told, ElementsAre("Boat"));
}

TEST_F(ResLoaderTest, SceneLoadReportsSuccessOrFailure)
{
    for (const std::string name : {"Boat", "Atlantis"})
        SceneMgr::S().LoadSceneAsync(name, {&owner, [this](const std::string& scene, bool isThere) {
                                                told.push_back(scene + (isThere ? " came" : " failed"));
                                            }});
    for (int i = 0; i < 3; ++i)
        engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(told, testing::UnorderedElementsAre("Boat came", "Atlantis failed"));
    EXPECT_TRUE(engine::Scene::Loaded("Boat"));
    engine::Scene::Clear();
}
} // namespace
} // namespace game
