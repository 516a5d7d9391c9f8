#include <deque>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/production/FactoryMachineCtrller.h"
#include "game/production/MachineDef.h"
#include "game/tables/ItemTables.h"
#include "tests/Named.h"
#include "tests/TestWorld.h"

using namespace game;

namespace {
constexpr float SECONDS = 4, FRAME = 0.017f;
const Vec3 CORNER{0, 0, 40}; // on the open sea

// A machine that processes an item, started the way a factory does it.
struct Job {
    const MachineDef& def;
    Ref<FactoryMachineCtrller> machine;
    Ref<SceneObject> raw;
    double begin = 0, taken = 0, end = 0; // seconds

    Job(const MachineDef& itsDef, Vec3 place) : def(itsDef)
    {
        const std::string model(def.name.substr(std::string_view("Factory").size()));
        const std::string node = Format(R"({{"name": "Machine", "model": "{0}", "components": [
            {{"class": "ClipPlayer", "model": "{0}"}}, {{"class": "Factory{0}"}}]}})",
                                        model);
        SceneObject& made = engine::Instantiate(engine::ReadTemplate(node, model)->original());
        made.SetPosition(place);
        made.SetLocalScale(1.3f);
        machine = made.Find<FactoryMachineCtrller>();
        machine->UpdateMaxSpeed(1250 / SECONDS);
        machine->SetMachineState(true);
        Begin();
    }
    void Begin()
    {
        engine::Spawned item = engine::Spawn(TDItemConfTable::GetItemModel(ItemTypeEnum::Log));
        item->SetPosition(machine->position() + Vec3(-3, 0, 0));
        raw = item.get();
        begin = Clock::scaled();
        taken = end = 0;
        machine->DoCarryItem(std::move(item), ItemTypeEnum::PeeledLog, SECONDS, {},
                             {machine.get(), [this] { end = Clock::scaled(); }});
    }
    bool Watch()
    {
        if (!raw && taken == 0)
            taken = Clock::scaled();
        return end > 0;
    }
};

std::deque<Job> StartAll()
{
    std::deque<Job> jobs;
    for (const MachineDef& def : MachineDef::All())
        jobs.emplace_back(def, CORNER + Vec3(6 * int(jobs.size() % 5), 0, 4.5f * int(jobs.size() / 5)));
    return jobs;
}

void Finish(std::deque<Job>& jobs)
{
    TestWorld::RunUntil([&jobs] { return std::ranges::count_if(jobs, &Job::Watch) == int(jobs.size()); }, SECONDS + 4);
}

// Takes screenshots of all machines.
void ShowAll(const std::deque<Job>& jobs)
{
    engine::Camera& camera = SceneObject::Create("Watcher").Add<engine::Camera>();
    camera.depth = 1;
    camera.isOrthographic = true;
    camera.halfHeight = 17;
    camera.farthest = 120;
    camera.object().SetPosition((jobs.front().machine->position() + jobs.back().machine->position()) / 2.0f +
                                Vec3(24, 48, -32));
    camera.object().LookAt((jobs.front().machine->position() + jobs.back().machine->position()) / 2.0f);
    for (int i = 0; i < 8; ++i) {
        TestWorld::Show("machines" + std::to_string(i));
        TestWorld::Run(0.5);
    }
}

std::vector<std::string> ItemsAndEffects()
{
    std::vector<std::string> found;
    for (const Ref<SceneObject>& root : engine::Scene::roots())
        if (root->isActive() && (root->name().starts_with("Item_") || root->name().starts_with("Pre_Machine")))
            found.push_back(root->name());
    return found;
}
} // namespace

// The machine must finish on time: the factory's record adds the product after the same number of game-clock seconds.
class MachineTimeTest : public testing::TestWithParam<float> {};

TEST_P(MachineTimeTest, MachinesFinishOnTimeAndCleanUp)
{
    // When the raw item disappears, as a fraction of the carry time. It is triggered by a clip event or by a timer.
    const std::map<std::string_view, float> taken = {
        {"Debarker", 0.5f}, {"Canting", 0.5f}, {"Resawing", 0.5f}, {"Refiner", 0.5f}, {"Coal1", 0.5f},  {"Coal2", 0.5f},
        {"Coal3", 0.4f},    {"Coal4", 0.44f},  {"Iron1", 0.4f},    {"Iron2", 0.4f},   {"Iron3", 0.4f},  {"Iron4", 0.4f},
        {"Lime1", 0.4f},    {"Lime2", 0.5f},   {"Lime3", 0.4f},    {"Lime4", 0.4f},   {"Si3", 0.42f},   {"Si4", 0.43f},
        {"Coal2_1", 0.5f},  {"Coal2_2", 0.4f}, {"Coal2_3", 0.35f}, {"Lime2_1", 0.5f}, {"Lime2_2", 0.5f}};
    TestWorld::Play([&taken] {
        ASSERT_TRUE(TestWorld::Enter());
        std::deque<Job> jobs = StartAll();
        ASSERT_EQ(jobs.size(), 23u);
        Clock::SetTimeScale(GetParam());
        if (std::getenv("TIDEWOOD_SHOTS")) {
            ShowAll(jobs);
            Finish(jobs);
            std::ranges::for_each(jobs, &Job::Begin);
        }
        Finish(jobs);
        for (Job& job : jobs) {
            const std::string_view name = job.def.name.substr(std::string_view("FactoryMachine_").size());
            EXPECT_NEAR(job.taken - job.begin, 0.5f + taken.at(name) * SECONDS, 2 * FRAME) << name;
            const float share = name == "Coal2_2" ? 0.9f : 1; // of the carry time
            EXPECT_NEAR(job.end - job.begin, 1 + share * SECONDS, 2 * FRAME) << name;
            job.machine->SetMachineState(false);
        }
        TestWorld::Run(2); // the smoke clears
        EXPECT_THAT(ItemsAndEffects(), testing::IsEmpty());
    });
}

INSTANTIATE_TEST_SUITE_P(Speeds, MachineTimeTest, testing::Values(1.0f, 1.5f), Named("Usual", "Turbo"));

TEST(FactoryMachineTest, ItemInProcessIsDestroyedWithItsMachine)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        std::deque<Job> jobs = StartAll();
        TestWorld::Run(0.5 + 0.6 * SECONDS);
        for (const Job& job : jobs)
            job.machine->object().Destroy();
        TestWorld::Run(2);
        EXPECT_THAT(ItemsAndEffects(), testing::IsEmpty());
        EXPECT_EQ(std::ranges::count_if(jobs, [](const Job& job) { return job.end > 0; }), 0);
    });
}
