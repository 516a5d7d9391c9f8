#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "framework/extras/core/AppLoopMgr.h"
#include "framework/extras/core/CommandNode.h"
#include "framework/extras/core/CustomVibration.h"
#include "framework/extras/core/ERunner.h"
#include "framework/extras/core/SignSystem.h"
#include "framework/extras/core/SkillSystem.h"
#include "framework/extras/core/TimeDebugger.h"
#include "framework/extras/data/LoaderStrategy.h"
#include "framework/extras/data/PurchaseModule.h"
#include "tests/framework/extras/ExtrasCoreTest.h"

using testing::ElementsAre;

namespace game {
TEST_F(ExtrasCoreTest, CommandsRunInSequenceOrTogether)
{
    struct Step : CommandNode {
        explicit Step(std::string itsName) : name(std::move(itsName)) {}
        void Start() override { Write(name); }
        std::string name;
    };
    std::vector<Step*> steps;
    const auto step = [&steps](const char* name) {
        auto made = std::make_unique<Step>(name);
        steps.push_back(made.get());
        return made;
    };
    CommandSequence all;
    all.SetCommandNodeEventListener([] { Write("all"); });
    all.Append(step("a")).Append(step("b")).Join(step("c")).Append(step("d"));
    all.Start();
    EXPECT_THAT(TakeEvents(), ElementsAre("a"));
    steps[0]->FinishCommand();
    steps[2]->FinishCommand();
    EXPECT_THAT(TakeEvents(), ElementsAre("b", "c"));
    steps[1]->FinishCommand();
    steps[3]->FinishCommand();
    EXPECT_THAT(TakeEvents(), ElementsAre("d", "all"));
    CommandSequence none;
    none.SetCommandNodeEventListener([] { Write("at once"); });
    none.Start();
    EXPECT_THAT(TakeEvents(), ElementsAre("at once"));
}

TEST_F(ExtrasCoreTest, SkillMayStopItselfOrBeRefused)
{
    struct ShortSkill : AbstractSkill {
        void OnSkillUpdate(float) override
        {
            Write("update");
            if (runTime() > 1)
                StopSelf();
        }
    } skill, second;
    struct Releaser : ISkillReleaser {
        void OnSkillRemove(AbstractSkill&) override { Write("removed"); }
    } releaser;
    struct Filter : ISkillReleaseFilter {
        bool CheckSkillReleaseAble(const AbstractSkill&, const ISkillReleaser*) override { return !refuses; }
        bool refuses = true;
    } filter;
    AbstractSkillSystem system;
    system.RegisterSkillFilter(filter);
    EXPECT_FALSE(system.ReleaseSkill(skill, &releaser));
    filter.refuses = false;
    EXPECT_TRUE(system.ReleaseSkill(skill, &releaser) && skill.skillSystem()->ReleaseSkill(second, nullptr));
    EXPECT_FALSE(system.ReleaseSkill(skill, &releaser)) << "a running skill must not start again";
    system.RemoveSkillByReleaser(releaser);
    EXPECT_TRUE(system.ReleaseSkill(skill, &releaser));
    system.RemoveSkill(second);
    for (int i = 0; i < 4; ++i)
        system.Update(0.6f);
    EXPECT_THAT(TakeEvents(), ElementsAre("removed", "update", "update", "removed"));
}

TEST_F(ExtrasCoreTest, SkillThatEndsAtOnceIsReportedAsRemoved)
{
    struct RecordingReleaser : ISkillReleaser {
        void OnSkillRelease(AbstractSkill&) override { Write("released"); }
        void OnSkillRemove(AbstractSkill&) override { Write("removed"); }
    } releaser;
    struct ShortSkill : AbstractSkill {
        void OnSkillRelease() override { StopSelf(); }
    } skill;
    AbstractSkillSystem system;
    EXPECT_TRUE(system.ReleaseSkill(skill, &releaser));
    EXPECT_THAT(TakeEvents(), ElementsAre("removed"));
}

TEST_F(ExtrasCoreTest, SkillMayBeReleasedAgainOnRemoval)
{
    struct NamedReleaser : ISkillReleaser {
        explicit NamedReleaser(std::string itsName) : name(std::move(itsName)) {}
        void OnSkillRemove(AbstractSkill&) override { Write(name); }
        std::string name;
    } first("first"), second("second");
    AbstractSkillSystem system;
    struct RestartingSkill : AbstractSkill {
        void OnSkillRemove() override
        {
            if (next)
                system->ReleaseSkill(*this, std::exchange(next, nullptr));
        }
        AbstractSkillSystem* system = nullptr;
        ISkillReleaser* next = nullptr;
    } skill;
    skill.system = &system;
    skill.next = &second;
    system.ReleaseSkill(skill, &first);
    system.RemoveSkill(skill);
    EXPECT_THAT(TakeEvents(), ElementsAre("first"));
    system.RemoveSkill(skill);
    EXPECT_THAT(TakeEvents(), ElementsAre("second"));
}

TEST_F(ExtrasCoreTest, DailySignInRestartsAfterMissedDay)
{
    engine::Settings::DeleteAll();
    const struct {
        int month, day, index;
    } days[] = {{1, 1, 0}, {1, 2, 1}, {1, 3, 2}, {1, 5, 0}, {1, 6, 1}, {1, 7, 2}, {1, 8, 0}};
    for (const auto& [month, day, index] : days) {
        Clock::Restart(DateTime::Of(2026, month, day, 12));
        SignState state("test", 2);
        EXPECT_EQ(state.signAbleIndex(), index) << day;
        EXPECT_EQ(SignState("test", 2).signAbleIndex(), index) << "should be the same after a restart";
        EXPECT_TRUE(state.Sign());
        EXPECT_FALSE(state.Sign() || SignState("test", 2).isSignAble());
    }
}

TEST_F(ExtrasCoreTest, RunnerCatchesFaultsAndRunsOnlyRegisteredServices)
{
    Object owner;
    const Callback<int> good(&owner, [](int count) { Write("good " + std::to_string(count)); });
    const Callback<int> bad(&owner, [] { throw std::runtime_error("bad"); });
    std::exception_ptr fault;
    EXPECT_TRUE(ERunner::Run(good, 3) && ERunner::Run(fault, good, 4) && !fault);
    EXPECT_FALSE(ERunner::Run(fault, bad, 1));
    EXPECT_THROW(std::rethrow_exception(fault), std::runtime_error);
    EXPECT_FALSE(ERunner::Run(bad, 1) || ERunner::Run(Callback<int>(), 1));
    EXPECT_FALSE(ERunner::Run(fault, Callback<int>(), 1));
    EXPECT_TRUE(fault) << "an empty callback should count as a fault";
    PurchaseModule& module = PurchaseModule::S();
    module.RegisterService("Deliver", {&owner, [](const SoldItem& row) { Write("delivered " + row.id); }});
    EXPECT_TRUE(module.ProcessPurchaseService({.id = "pack", .serviceKey = "Deliver"}));
    EXPECT_FALSE(module.ProcessPurchaseService({.id = "pack", .serviceKey = "system"}));
    EXPECT_FALSE(module.ProcessPurchaseService({.id = "pack"}));
    EXPECT_THAT(TakeEvents(), ElementsAre("good 3", "good 4", "delivered pack"));
}

TEST_F(ExtrasCoreTest, VibrationFollowsPatternUntilCancelled)
{
    engine::Settings::DeleteAll();
    engine::Device::vibrate = [](int milliseconds) { Write(std::to_string(milliseconds)); };
    CustomVibration::S().Vibrate({100, 200, 100, 300});
    PassSeconds(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("200", "300"));
    CustomVibration::S().Vibrate({100, 200, 100, 300}, 2);
    PassSeconds(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("200", "300", "300"));
    CustomVibration::S().Cancel(); // during a long vibration
    PassSeconds(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("0"));
    engine::Device::vibrate = nullptr;
}

TEST_F(ExtrasCoreTest, UpdateCallbackRunsEachFrameWithoutComponent)
{
    const game::Run<> call(&AppLoopMgr::S(), [] { Write("frame"); });
    AppLoopMgr::S().AddUpdate(call);
    RunFrames(2);
    AppLoopMgr::S().RemoveUpdate(call);
    RunFrames(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("frame", "frame"));
}

TEST(TimeDebugger, LogsClosedSpansInnermostFirst)
{
    std::string reported;
    const int listener = engine::AddLogListener(
        [](void* text, const engine::LogEntry& entry) { *static_cast<std::string*>(text) += entry.text; }, &reported);
    TimeDebugger times("Start");
    times.Begin("tables");
    times.Begin("texts");
    times.End();
    times.End();
    times.End(); // one too many
    times.Begin("open");
    times.Dump(-1);
    engine::RemoveLogListener(listener);
    EXPECT_LT(reported.find("texts"), reported.find("tables"));
    EXPECT_NE(reported.find("tables"), reported.npos);
    EXPECT_EQ(reported.find("open"), reported.npos);
}

TEST_F(ExtrasCoreTest, StrategyReceivesSyncAndAsyncLoads)
{
    engine::Pack::Mount("content");
    struct RecordingStrategy : ResLoaderStrategy {
        void OnSyncLoadFinish(ResLoader&, IRes& res, bool isLoaded) override
        {
            Write(res.name() + (isLoaded ? " now" : "?"));
        }
        void OnAsyncLoadFinish(ResLoader&, IRes& res, bool) override { Write(res.name() + " later"); }
        void OnAllTaskFinish(ResLoader&) override { Write("all"); }
    } strategy;
    const auto loader = ResLoader::Allocate("test");
    strategy.LoadSync(*loader, {"Icon_Coin"});
    EXPECT_THAT(TakeEvents(), ElementsAre("Icon_Coin now", "all"));
    strategy.LoadAsync(*loader, {"Icon_Gem"});
    RunFrames(60);
    EXPECT_THAT(TakeEvents(), ElementsAre("Icon_Gem later", "all"));
    EXPECT_EQ(ResLoader::active().back(), loader.get());
    engine::Pack::Clear();
}
} // namespace game
