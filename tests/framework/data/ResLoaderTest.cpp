/*
 * Checks in which order ResLoader and SceneMgr report what they load, and that releasing things
 * during a load ends the reports. The fixture writes three tiny templates and mounts them. A test
 * queues names with Add2Load, starts them with LoadAsync and steps frames by hand, while the
 * callbacks append to reported. The order of that list is what most checks look at, with "all"
 * marking the end of a batch.
 */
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
    Callback<bool, IRes&> Record()
    {
        // The callback notes the resource's name and result, so one list shows both the order and
        // the outcome of a batch.
        return {&owner,
                [this](bool isGood, IRes& res) { reported.push_back(res.name() + (isGood ? " loaded" : " failed")); }};
    }

    Object owner;
    std::vector<std::string> reported;
    // Declared last and therefore destroyed first, while the owner and the list that its callbacks
    // use still exist.
    Pooled<ResLoader> loader = ResLoader::Allocate("test");
};

TEST_F(ResLoaderTest, BatchContinuesAfterMissingResource)
{
    loader->Add2Load("Boat", Record());
    loader->Add2Load("Unknown", Record());
    loader->Add2Load("Truck", Record());
    // Passing false puts the resource at the front of the queue, so it is reported before Boat. It
    // is found although only Crane.json exists, without the folders, and it is reported under its
    // full name.
    loader->Add2Load("Resources/UI/Crane", Record(), false);
    // An empty name is refused with a warning and adds nothing to the batch.
    EXPECT_FALSE(loader->Add2Load(""));
    loader->LoadAsync({&owner, [this] { reported.push_back("all"); }});
    // LoadAsync must not call back before it returns. The reports come with the frames.
    EXPECT_THAT(reported, IsEmpty());
    engine::Frame::Run(engine::Frame::STEPPED);
    engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(reported,
                ElementsAre("Resources/UI/Crane loaded", "Boat loaded", "Unknown failed", "Truck loaded", "all"));
    EXPECT_THAT(TakeWarnings(), ElementsAre("Res Name Is Null.", "Failed to Load Res:Unknown"));
    // The "all" callback only means that the batch is over. One failed resource is enough to make
    // this false.
    EXPECT_FALSE(loader->IsAllResLoadSuccess());
    loader->Add2Load("Boat", Record());
    EXPECT_EQ(reported.back(), "Boat loaded") << "a loaded resource should be reported immediately";
}

TEST_F(ResLoaderTest, SyncLoadWorksDuringAsyncLoad)
{
    loader->Add2Load("Boat", Record());
    loader->LoadAsync({&owner, [this] { reported.push_back("all"); }});
    // Takes over a resource that is already being loaded. Its listener must still be called just
    // once, followed by the end of the batch.
    EXPECT_TRUE(loader->LoadSync<engine::Template>("Boat"));
    engine::Frame::Run(engine::Frame::STEPPED);
    engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(reported, ElementsAre("Boat loaded", "all"));
}

TEST_F(ResLoaderTest, ReleasingTheLastResourceCancelsCallbacks)
{
    loader->Add2Load("Boat", Record());
    loader->LoadAsync({&owner, [this] { reported.push_back("all"); }});
    // Boat was the only resource, so neither its own callback nor the one for the batch may come
    // afterwards.
    loader->ReleaseRes("Boat");
    for (int i = 0; i < 3; ++i)
        engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(reported, IsEmpty());
}

TEST_F(ResLoaderTest, ListenerMayReleaseTheLoader)
{
    for (const std::string name : {"Boat", "Truck"})
        loader->Add2Load(name, {&owner, [this](bool, IRes& res) {
                                    reported.push_back(res.name());
                                    // Gives the loader back from inside its own callback. Truck
                                    // and the end of the batch must then go unreported.
                                    loader = nullptr;
                                }});
    loader->LoadAsync({&owner, [this] { reported.push_back("all"); }});
    for (int i = 0; i < 3; ++i)
        engine::Frame::Run(engine::Frame::STEPPED);
    EXPECT_THAT(reported, ElementsAre("Boat"));
}

TEST_F(ResLoaderTest, SceneLoadReportsSuccessOrFailure)
{
    for (const std::string name : {"Boat", "Missing"})
        SceneMgr::S().LoadSceneAsync(name, {&owner, [this](const std::string& scene, bool isLoaded) {
                                                reported.push_back(scene + (isLoaded ? " loaded" : " failed"));
                                            }});
    for (int i = 0; i < 3; ++i)
        engine::Frame::Run(engine::Frame::STEPPED);
    // The order of the two scenes isn't part of the check, only that each is reported once with
    // the right result.
    EXPECT_THAT(reported, testing::UnorderedElementsAre("Boat loaded", "Missing failed"));
    EXPECT_TRUE(engine::Scene::Loaded("Boat"));
    // The destructor of the fixture doesn't clear the scene, so the test that loaded one does it.
    engine::Scene::Clear();
}
} // namespace
} // namespace game
