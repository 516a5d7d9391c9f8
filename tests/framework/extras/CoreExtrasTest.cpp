/*
 * Exercises helpers for text, maths, big numbers, pools, commands, skills, daily sign-in and
 * resource loading. Plain tests compare results with literals or with the built-in arithmetic.
 * Tests on CoreExtrasTest can let time pass with RunFrames, PassSeconds or Clock::Restart, and
 * many have callbacks record words through Write. TakeEvents then hands over what was written
 * since its last call, so the order of events is checked as well as their content. Some state,
 * such as settings, the device language and the shake hook, outlives a test, which is why several
 * tests clear or restore it.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Spawn.h"
#include "framework/extras/Extras.h"
#include "framework/extras/core/AppLoopMgr.h"
#include "framework/extras/core/BezierUtils.h"
#include "framework/extras/core/BigInteger.h"
#include "framework/extras/core/Collections.h"
#include "framework/extras/core/CommandNode.h"
#include "framework/extras/core/CustomVibration.h"
#include "framework/extras/core/ERunner.h"
#include "framework/extras/core/Lists.h"
#include "framework/extras/core/MathHelper.h"
#include "framework/extras/core/PathHelper.h"
#include "framework/extras/core/Pools.h"
#include "framework/extras/core/PositionTrigger.h"
#include "framework/extras/core/RegexHelper.h"
#include "framework/extras/core/SceneObjectPool.h"
#include "framework/extras/core/SignSystem.h"
#include "framework/extras/core/SkillSystem.h"
#include "framework/extras/core/Texts.h"
#include "framework/extras/core/TimeDebugger.h"
#include "framework/extras/core/TimeStamps.h"
#include "framework/extras/core/UtilityMgr.h"
#include "framework/extras/core/VectorEngine.h"
#include "framework/extras/data/AudioClipData.h"
#include "framework/extras/data/ItemPair.h"
#include "framework/extras/data/LoaderStrategy.h"
#include "framework/extras/data/PelProductMap.h"
#include "framework/extras/data/PurchaseModule.h"
#include "framework/extras/ui/SceneExtensions.h"
#include "tests/framework/core/CoreTest.h"

using testing::ElementsAre, testing::IsEmpty;

namespace game {
TEST(RegexHelper, ReplacesOnlyKnownKeys)
{
    RegexHelper texts;
    texts.RegisterKeyProcess("<name>", [] { return "Ada <day>"; });
    texts.RegisterKeyProcess("<day>", [] { return "Monday"; });
    // A replacement isn't scanned again, so the <day> that comes out of <name> stays as written.
    // Keys include their brackets: in <<day>> the inner part matches and the outer pair is left.
    // Unknown or unclosed keys are copied unchanged and don't stop later ones from being filled.
    const std::pair<const char*, const char*> cases[] = {{"Hello <name>, <name>", "Hello Ada <day>, Ada <day>"},
                                                         {"<<day>>", "<Monday>"},
                                                         {"1 > 0 <day", "1 > 0 <day"},
                                                         {"<what> on <day>", "<what> on Monday"},
                                                         {"", ""}};
    for (const auto& [raw, filled] : cases)
        EXPECT_EQ(texts.ProcessString(raw), filled);
}

TEST(PositionTrigger, FiresForEachPassedPosition)
{
    float x = 9, step = 5;
    int count = 0;
    PositionTrigger trigger;
    // Both lambdas capture by reference, so changing x or step below takes effect at the next
    // Update. The second one counts the hit and returns the distance to the next trigger position.
    trigger.Init(
        {10, 0, 0}, [&x] { return Vec3(x, 0, 0); }, [&] { return ++count, step; }, PositionTrigger::DirMode::X);
    trigger.Update();
    EXPECT_EQ(count, 0);
    x = 21;
    trigger.Update();
    // Moving from 9 to 21 passes 10, 15 and 20 in a single update, so the callback runs three
    // times and the next position is 25.
    EXPECT_EQ(count, 3);
    EXPECT_TRUE(trigger.IsPassTrigger({25, 0, 0}) && !trigger.IsPassTrigger({24, 0, 0}));
    x = 30, step = 0; // a step of 0 would loop forever
    trigger.Update();
    EXPECT_EQ(count, 4);
}

TEST(BezierUtils, CalculatesPointsOnCurve)
{
    const Vec3 a(0), b(0, 4, 0), c(4, 4, 0), d(4, 0, 0);
    // At 0.5 the weights are 1/4, 1/2 and 1/4, so y is 4/2 + 4/4 = 3. The cubic weights 1/8, 3/8,
    // 3/8, 1/8 give 12/8 + 12/8 = 3 as well.
    EXPECT_EQ(BezierUtils::Calculate2OrderPoint(0.5f, a, b, c), Vec3(1, 3, 0));
    EXPECT_EQ(BezierUtils::Calculate3OrderPoint(0.5f, a, b, c, d), Vec3(2, 3, 0));
    // The two points lie at 0.5 and 1: the start of the curve is left out and its end included.
    EXPECT_THAT(BezierUtils::Get2OrderPoints(2, a, b, c), testing::ElementsAre(Vec3(1, 3, 0), c));
    // The angle is in degrees and turns in the XZ plane, so 90 moves the point by the radius along
    // z and leaves y alone.
    EXPECT_NEAR(glm::distance(GetCirlePosByRadius({1, 2, 3}, 90, 2), Vec3(1, 2, 5)), 0, 1e-5f);
}

TEST(BezierUtils, DistributesPointsOverSphere)
{
    const std::vector<Vec3> points = CalualteSphere(100, 5);
    Vec3 sum(0);
    float nearest = 5;
    for (std::size_t i = 0; i < points.size(); ++i) {
        EXPECT_NEAR(glm::length(points[i]), 5, 1e-4f);
        sum += points[i];
        // Keeping j below i compares each pair once and no point with itself, whose distance of 0
        // would spoil the minimum.
        for (std::size_t j = 0; j < i; ++j)
            nearest = std::min(nearest, glm::distance(points[i], points[j]));
    }
    EXPECT_LT(glm::length(sum / 100.0f), 0.1f) << "the points should be evenly distributed";
    // The sphere's area of about 314 gives each of 100 points about 3.1, a square with sides near
    // 1.8, so a minimum above 1 leaves room for uneven spacing.
    EXPECT_GT(nearest, 1) << "the points should keep their distance";
}

TEST(UtilityMgr, RatioDependsOnDeviceLanguage)
{
    using engine::Device, engine::Language;
    const Language original = Device::language();
    const std::pair<Language, float> cases[] = {
        {Language::English, 1}, {Language::Spanish, 0.6f}, {Language::Korean, 0.36f}, {Language::Thai, 0.1f}};
    for (const auto& [language, ratio] : cases) {
        Device::SetLanguage(language);
        EXPECT_EQ(UtilityMgr::getRatio(), ratio);
    }
    // The language is shared with the tests that follow, which would otherwise run in Thai. A
    // failed EXPECT doesn't return, so this line is still reached.
    Device::SetLanguage(original);
}

TEST(TimeDebugger, LogsClosedSpansInnermostFirst)
{
    std::string reported;
    // The listener gets the string through an untyped pointer and appends each entry, so the
    // position of a word tells when it was logged.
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
    // The listener writes to the local variable reported, so it must be removed before that goes
    // out of scope.
    engine::RemoveLogListener(listener);
    EXPECT_LT(reported.find("texts"), reported.find("tables"));
    // find returns npos, the largest value, for missing text, so the comparison above would also
    // pass without any tables entry.
    EXPECT_NE(reported.find("tables"), reported.npos);
    EXPECT_EQ(reported.find("open"), reported.npos);
}

TEST(BigInteger, ArithmeticIsExact)
{
    // The built-in operators supply the expected values. Division truncates towards zero and the
    // remainder takes the sign of the dividend: -7 / 2 is -3 with remainder -1, and -3 / 5 is 0
    // with remainder -3.
    const struct {
        std::int64_t a, b;
    } cases[] = {{7, 2}, {-7, 2}, {7, -2}, {-3, 5}, {1LL << 62, 3}, {-(1LL << 40), 1LL << 33}, {1LL << 60, 987654}};
    for (const auto& [a, b] : cases) {
        EXPECT_EQ((BigInteger(a) / b).ToInt64(), a / b) << a << " / " << b;
        EXPECT_EQ((BigInteger(a) % b).ToInt64(), a % b) << a << " % " << b;
        EXPECT_EQ((BigInteger(a) + b - a).ToInt64(), b) << a << " + " << b;
        EXPECT_EQ(BigInteger(a) < BigInteger(b), a < b) << a << " < " << b;
    }
    const BigInteger large("1000000000000000000000000000000000"), digits(" -123456789012345678901234567890 ");
    EXPECT_EQ((large * digits).ToString(), "-123456789012345678901234567890000000000000000000000000000000000");
    EXPECT_EQ(large * digits / digits, large);
    EXPECT_EQ(BigInteger("12a", 16).ToString(), "298");
    // ToString in base 16 writes the magnitude without its sign, unlike ToHexString, which shows
    // -1 in two's complement.
    EXPECT_EQ(BigInteger(-255).ToString(16), "ff");
    // Without a base the text is read as decimal, where a is no digit. In base 16 above it gave 1
    // * 256 + 2 * 16 + 10 = 298.
    EXPECT_THROW(BigInteger("12a"), std::invalid_argument);
    EXPECT_THROW(large / 0, std::domain_error);
    EXPECT_THROW(large.ToInt64(), std::overflow_error);
}

TEST(PathHelper, StripsFolderAndSuffixFromAssetPaths)
{
    EXPECT_EQ(PathHelper::FullAssetPath2Name("Res/UI/MainPanel.dat"), "MainPanel");
    // A dot at the start belongs to the name; treating it as the start of a suffix would leave
    // nothing.
    EXPECT_EQ(PathHelper::FileNameWithoutSuffix(".hidden"), ".hidden");
}

TEST(BigInteger, BitOperationsUseTwosComplement)
{
    // Each number is paired with each other one and itself, which mixes zero, both signs and
    // values beyond 32 bits.
    const std::int64_t numbers[] = {0, 1, -1, 0x1234567890, -0x1234567890, -(1LL << 32), (1LL << 40) - 1, -7};
    for (const std::int64_t a : numbers) {
        for (const std::int64_t b : numbers) {
            EXPECT_EQ((BigInteger(a) & b).ToInt64(), a & b) << a << " and " << b;
            EXPECT_EQ((BigInteger(a) | b).ToInt64(), a | b) << a << " or " << b;
            EXPECT_EQ((BigInteger(a) ^ b).ToInt64(), a ^ b) << a << " xor " << b;
        }
        EXPECT_EQ((~BigInteger(a)).ToInt64(), ~a);
        // Shifting right rounds down, so -7 >> 5 is -1 and not 0.
        EXPECT_EQ((BigInteger(a) >> 5).ToInt64(), a >> 5) << a;
        // A shift by 70 leaves the range of 64 bits, so the value comes back only if the number
        // grows to hold it.
        EXPECT_EQ(BigInteger(a) << 70 >> 70, BigInteger(a));
    }
    EXPECT_EQ(BigInteger("4294967296").ToHexString(), "100000000");
    // The highest byte comes first: 1 * 2^32 + 255 = 4294967551. The explicit length is needed
    // because the text contains zero bytes, which would otherwise end it.
    EXPECT_EQ(BigInteger::FromBytes({"\1\0\0\0\xFF", 5}).ToString(), "4294967551");
    EXPECT_EQ(BigInteger(-1).ToHexString(), "FFFFFFFFFFFFFFFF");
    EXPECT_EQ(BigInteger(-7).To<short>(), -7);
    EXPECT_EQ(BigInteger(~std::uint64_t(0)).To<std::uint64_t>(), ~std::uint64_t(0));
    // The conversion checks the range of the target type, so a negative number can't turn into a
    // large unsigned one.
    EXPECT_THROW(BigInteger(-7).To<unsigned>(), std::overflow_error);
}

class CoreExtrasTest : public CoreTest {
protected:
    // gtest builds a new fixture for each test, so the types are registered before each body runs,
    // after CoreTest's constructor.
    CoreExtrasTest() { RegisterExtrasTypes(); }
};

TEST_F(CoreExtrasTest, PooledObjectsAreResetAndRecycledOnce)
{
    SceneObject& panel = SceneObject::Create("panel");
    SceneObject& original = SceneObject::Create("bubble");
    SceneObjectPoolGroup pools(panel);
    // One bubble is made in advance and up to two idle ones are kept. The third allocation below
    // still succeeds, since the limit covers stored objects and not those in use.
    pools.AddPool("bubbles", original, 2, 1);
    const Ref<SceneObject> one = pools.Allocate("bubbles"), two = pools.Allocate("bubbles");
    const Ref<SceneObject> three = pools.Allocate("bubbles");
    EXPECT_FALSE(one->isActiveInScene()) << "should stay inactive until it has a parent";
    one->SetParent(panel);
    EXPECT_TRUE(one->isActiveInScene());
    one->SetPosition({1, 2, 3});
    SceneObject* const place = one.get();
    pools.Recycle(one);
    // Recycling again must be ignored. The reference reads as empty afterwards, though the object
    // itself lives on in the pool and comes back at the same address.
    pools.Recycle(one);
    EXPECT_FALSE(one);
    const Ref<SceneObject> again = pools.Allocate("bubbles");
    EXPECT_EQ(again.get(), place);
    EXPECT_EQ(again->localPosition(), Vec3(0));
    // The object at place is in use again, so the pool must hand out another; if it had been
    // stored twice, it would come back here.
    EXPECT_NE(pools.Allocate("bubbles").get(), place);
    for (const Ref<SceneObject>& instance : {again, two, three})
        pools.Recycle(instance);
    RunFrames(1);
    EXPECT_FALSE(three) << "the pool should keep two objects at most";
    SceneObjectPool few("few", panel, original);
    // This limit counts created objects and not idle ones: a second Allocate yields an empty
    // reference, and works again once the first object is recycled.
    few.SetMaxCreateCount(1);
    const Ref<SceneObject> only = few.Allocate();
    EXPECT_FALSE(few.Allocate());
    few.Recycle(only);
    EXPECT_TRUE(few.Allocate());
    pools.RemovePool("bubbles");
    RunFrames(1);
    EXPECT_FALSE(engine::Scene::Find("bubbles"));
    for (const Ref<SceneObject>& root : engine::Scene::roots())
        EXPECT_TRUE(root->name() != "[Spawned]" || root->childCount() == 0) << "instances were left behind";
    EXPECT_FALSE(pools.Allocate("bubbles"));
}

TEST_F(CoreExtrasTest, StrategyCustomisesAllocationAndRecycling)
{
    struct RecordingStrategy : ISceneObjectPoolStrategy {
        void ProcessContainer(SceneObject& container) override { container.SetPosition({7, 0, 0}); }
        void OnAllocate(SceneObject& instance) override { instance.SetLocalScale(2); }
        // The position is taken in world space. The instance is back under the container by then,
        // so the 7 set in ProcessContainer shows up in it.
        void OnRecycle(SceneObject& instance) override { lastPlace = instance.position(); }
        Vec3 lastPlace{0};
    };
    const auto strategy = std::make_shared<RecordingStrategy>();
    SceneObjectPoolGroup pools(SceneObject::Create("sea"), strategy);
    pools.AddPool("gulls", SceneObject::Create("gull"), -1, 2);
    EXPECT_EQ(strategy->lastPlace, Vec3(0)) << "OnRecycle must not be called for preallocated objects";
    const Ref<SceneObject> gull = pools.Allocate("gulls");
    EXPECT_TRUE(gull->isActiveInScene()) << "an allocated object should be active";
    EXPECT_EQ(gull->localScale(), Vec3(2));
    pools.Recycle(gull);
    EXPECT_EQ(strategy->lastPlace, Vec3(7, 0, 0));
}

TEST_F(CoreExtrasTest, CommandsRunInSequenceOrTogether)
{
    struct Step : CommandNode {
        explicit Step(std::string itsName) : name(std::move(itsName)) {}
        // Starting doesn't finish the step. The test calls FinishCommand by hand, which lets it
        // choose the order in which steps end.
        void Start() override { Write(name); }
        std::string name;
    };
    // These pointers only observe: the unique_ptr goes to the sequence, so they are valid as long
    // as the sequence keeps its steps.
    std::vector<Step*> steps;
    const auto step = [&steps](const char* name) {
        auto made = std::make_unique<Step>(name);
        steps.push_back(made.get());
        return made;
    };
    CommandSequence all;
    all.SetCommandNodeEventListener([] { Write("all"); });
    // c is joined to b and starts together with it, and d waits for both. Chained calls are
    // evaluated from left to right, so steps holds a to d in that order.
    all.Append(step("a")).Append(step("b")).Join(step("c")).Append(step("d"));
    all.Start();
    EXPECT_THAT(TakeEvents(), ElementsAre("a"));
    steps[0]->FinishCommand();
    // c ends before b here, and d must not start yet.
    steps[2]->FinishCommand();
    EXPECT_THAT(TakeEvents(), ElementsAre("b", "c"));
    steps[1]->FinishCommand();
    steps[3]->FinishCommand();
    EXPECT_THAT(TakeEvents(), ElementsAre("d", "all"));
    CommandSequence none;
    none.SetCommandNodeEventListener([] { Write("at once"); });
    // With nothing to wait for, the sequence reports its end within Start.
    none.Start();
    EXPECT_THAT(TakeEvents(), ElementsAre("at once"));
}

TEST(Collections, KeepTheirOrder)
{
    SCLinkedList<int> list;
    for (const int number : {1, 2, 3})
        list.InsertTail(number);
    EXPECT_EQ(list.Query(3), 2);
    // Neither the missing value 5 nor index 3, one past the end, may remove anything.
    EXPECT_FALSE(list.Remove(5) || list.RemoveAt(3));
    struct Sum : IListVisitor<int> {
        void Visit(const int& number) override { sum = 10 * sum + number; }
        int sum = 0;
    } visitor;
    list.Accept(visitor);
    EXPECT_EQ(visitor.sum, 123);
    // Removing 1 makes 2 the head, which the index -1 then takes, so 3 is left.
    EXPECT_TRUE(list.Remove(1) && list.RemoveAt(-1));
    EXPECT_THAT(list, ElementsAre(3));
    SCStack<int> stack;
    // An empty stack yields a default value and doesn't fail.
    EXPECT_EQ(stack.Pop(), 0);
    stack.Push(1);
    stack.Push(2);
    EXPECT_EQ(stack.Pop(), 2);
    struct Ship {
        float score;
        char name;
        float SortScore() const { return score; }
        // Equality covers score and name, while the tree sorts by score alone. Removing {3, 'a'}
        // therefore fails although two ships have that score.
        bool operator==(const Ship&) const = default;
    };
    SCBinarySearchTree<Ship> tree;
    for (const Ship ship : {Ship{5, 'a'}, Ship{3, 'b'}, Ship{8, 'c'}, Ship{3, 'd'}})
        tree.Insert(ship);
    EXPECT_TRUE(tree.Remove({5, 'a'}));
    EXPECT_FALSE(tree.Remove({3, 'a'}));
    std::string names;
    tree.Accept([&names](const Ship& ship) { names += ship.name; });
    EXPECT_EQ(names, "bdc");
}

TEST_F(CoreExtrasTest, SkillMayStopItselfOrBeRefused)
{
    struct Jump : AbstractSkill {
        void OnSkillUpdate(float) override
        {
            Write("jump");
            if (runTime() > 1)
                StopSelf();
        }
    } jump, second;
    struct Frog : ISkillReleaser {
        void OnSkillRemove(AbstractSkill&) override { Write("lands"); }
    } frog;
    struct Rain : ISkillReleaseFilter {
        bool CheckSkillReleaseAble(const AbstractSkill&, const ISkillReleaser*) override { return !isRaining; }
        bool isRaining = true;
    } rain;
    AbstractSkillSystem pond;
    // The system goes on asking this same filter, so changing isRaining later changes the answer.
    pond.RegisterSkillFilter(rain);
    EXPECT_FALSE(pond.ReleaseSkill(jump, &frog));
    rain.isRaining = false;
    // The order matters: jump knows its system once it has been released, and && evaluates that
    // call first.
    EXPECT_TRUE(pond.ReleaseSkill(jump, &frog) && jump.skillSystem()->ReleaseSkill(second, nullptr));
    EXPECT_FALSE(pond.ReleaseSkill(jump, &frog)) << "a running skill must not start again";
    pond.RemoveSkillByReleaser(frog);
    EXPECT_TRUE(pond.ReleaseSkill(jump, &frog));
    // second has no releaser and is removed before the first update, so it leaves no events.
    pond.RemoveSkill(second);
    // The run time includes the current step: 0.6 isn't above 1 but 1.2 is, so the frog jumps
    // twice and lands in the second update. The other two updates find no skill left.
    for (int i = 0; i < 4; ++i)
        pond.Update(0.6f);
    EXPECT_THAT(TakeEvents(), ElementsAre("lands", "jump", "jump", "lands"));
}

TEST_F(CoreExtrasTest, SkillMayBeReleasedAgainOnRemoval)
{
    struct Person : ISkillReleaser {
        explicit Person(std::string name) : name(std::move(name)) {}
        void OnSkillRemove(AbstractSkill&) override { Write(name); }
        std::string name;
    } first("first"), second("second");
    AbstractSkillSystem game;
    struct Ball : AbstractSkill {
        // The skill releases itself again from inside its own removal. std::exchange clears next
        // before the call, so this happens once. The system must already count the skill as
        // stopped here, or it would refuse it as still running.
        void OnSkillRemove() override
        {
            if (next)
                game->ReleaseSkill(*this, std::exchange(next, nullptr));
        }
        AbstractSkillSystem* game = nullptr;
        ISkillReleaser* next = nullptr;
    } ball;
    ball.game = &game;
    ball.next = &second;
    game.ReleaseSkill(ball, &first);
    game.RemoveSkill(ball);
    // The removal is reported to the releaser of the finished run, even though second has taken
    // over by this point.
    EXPECT_THAT(TakeEvents(), ElementsAre("first"));
    game.RemoveSkill(ball);
    EXPECT_THAT(TakeEvents(), ElementsAre("second"));
}

TEST_F(CoreExtrasTest, DailySignInRestartsAfterMissedDay)
{
    // A sign-in saved earlier would shift the indexes.
    engine::Settings::DeleteAll();
    const struct {
        // The index rises on consecutive days up to the last one, 2, and then starts over, as on
        // the 8th. The 4th is missed, so the 5th starts at 0 too.
        int month, day, index;
    } days[] = {{1, 1, 0}, {1, 2, 1}, {1, 3, 2}, {1, 5, 0}, {1, 6, 1}, {1, 7, 2}, {1, 8, 0}};
    for (const auto& [month, day, index] : days) {
        Clock::Restart(DateTime::Of(2026, month, day, 12));
        SignState state("test", 2);
        EXPECT_EQ(state.signAbleIndex(), index) << day;
        EXPECT_EQ(SignState("test", 2).signAbleIndex(), index) << "should be the same after a restart";
        EXPECT_TRUE(state.Sign());
        // A newly built state must see what Sign stored, so a restart doesn't allow a second
        // sign-in on the same day.
        EXPECT_FALSE(state.Sign() || SignState("test", 2).isSignAble());
    }
}

TEST_F(CoreExtrasTest, DespawnsAllInstancesOfTemplate)
{
    const auto original =
        engine::Asset<engine::Template>::Own("bird", engine::ReadTemplate(R"({ "name": "bird" })", "bird"));
    std::vector<Ref<SceneObject>> birds;
    for (int i = 0; i < 3; ++i)
        birds.push_back(engine::Spawn(original).Release());
    SceneObject& tree = SceneObject::Create("tree");
    birds[1]->SetParent(tree);
    EXPECT_TRUE(SceneExtensions::IsMyChild(tree, *birds[1]));
    EXPECT_FALSE(SceneExtensions::IsMyChild(tree, tree) || SceneExtensions::IsMyChild(tree, *birds[0]));
    EXPECT_THAT(SceneExtensions::FindChildrenRecursively(tree, birds[1]->name()), ElementsAre(birds[1]));
    // The tree wasn't spawned from a template, so there is nothing to despawn. The next call
    // removes all three birds, including the one in the tree, and leaves the tree alone.
    EXPECT_FALSE(SceneExtensions::DespawnAllByPool(tree));
    EXPECT_TRUE(SceneExtensions::DespawnAllByPool(*birds[0]));
    EXPECT_FALSE(birds[0] || birds[1] || birds[2]);
    EXPECT_FALSE(tree.isDying());
}

TEST(PelProductMap, ConvertsBetweenStoreAndItemNames)
{
    // Dropping the prefix isn't enough for the second name: its _new ending goes too and must come
    // back on the way to the store. Foreign names pass unchanged in both directions. The first
    // element is spelled std::pair so that the braces after it can take its type.
    for (const auto& [store, item] : {std::pair("fendrow.co.x2_gold", "x2_gold"),
                                      {"fendrow.co.offline_10h_new", "offline_10h"},
                                      {"somebody.else", "somebody.else"}}) {
        EXPECT_EQ(PelProductMap::GetItem(store), item);
        EXPECT_EQ(PelProductMap::GetOriItem(item), store);
    }
    EXPECT_EQ(PelProductMap::GetItem("x2_gold"), "x2_gold")
        << "a name without the publisher's prefix isn't a store product";
}

TEST(VectorEngine, FindsTheNearest)
{
    VectorEngine engine(3);
    EXPECT_EQ(engine.Query({0, 0, 0}), nullptr);
    engine.AddSourceData({{0, 1, 0}, "y"});
    engine.AddSourceData({{1, 0, 0}, "x"});
    const VectorData* const nearest = engine.Query({0.9f, 0, 0});
    EXPECT_EQ(nearest->name, "x");
    // The score is the squared distance, (1 - 0.9)^2 = 0.01, so a lower score is nearer.
    EXPECT_NEAR(nearest->m_VectorScore, 0.01f, 1e-5f);
    // A weight of 0 removes the x axis, so a target 9 away along x still matches y exactly.
    engine.SetDiamensionWeight({0, 1, 1});
    EXPECT_EQ(engine.Query({9, 1, 0})->name, "y");
    // This entry's own function turns its score of (5 - 2)^2 = 9 into 0.09, which beats y with its
    // score of 1.
    engine.AddSourceData({{0, 5, 0}, "far, and favoured", 0, [](float score) { return score / 100; }});
    EXPECT_EQ(engine.Query({0, 2, 0})->name, "far, and favoured");
    for (const auto& [target, score] : {std::pair(1.1f, 200.0f), {0.5f, 0.0f}, {3.0f, 100.0f}})
        EXPECT_NEAR(VectorEngine::CalculateSingleAxis(target, 1), score, 0.01f);
}

TEST_F(CoreExtrasTest, FormattersAndMathHelpersReturnExpectedValues)
{
    // Half past midnight on the first of March puts yesterday into another month, which the date
    // checks below rely on.
    Clock::Restart(DateTime::Of(2026, 3, 1, 0, 30));
    // A broken placeholder returns the format unchanged. 90061 seconds are 86400 + 3600 + 60 + 1,
    // one of each unit. Prices are in hundredths, a local price string takes precedence, and an
    // item with neither gives an empty text. Timestamps are milliseconds, so two seconds turn 1000
    // into 3000.
    const std::pair<std::string, std::string> texts[] = {
        {std::string(TrimHeadChar("000123", "0")), "123"},
        {std::string(TrimHeadChar("aab", "aa")), "aab"},
        {Convert2CurrencyFormat("1234567", 3), "1,234,567"},
        {Convert2CurrencyFormat("123", 3), "123"},
        {GetMultilineWordsEN("abcdefghij", 3), "abc\ndef\nghi\nj"},
        {CustomDateFormat::FormatTime(90061), "01:01:01:01"},
        {GetYesterdayMonthStrDay(), "February 28th"},
        {SafeFormat("{0} of {1", 3), "{0} of {1"},
        {SafeFormat("{0} of {1}", 3, "oak"), "3 of oak"},
        {SafeFormatList("{0} of {1}", "3;oak"), "3 of oak"},
        {PurchaseModule::GetPriceText({.id = "bag", .price = 199}), "$1.99"},
        {PurchaseModule::GetPriceText({.id = "bag", .localPriceString = "1,99 €", .price = 199}), "1,99 €"},
        {PurchaseModule::GetPriceText({.id = "gift"}), ""},
        {FormulaCaculator::CalcFormulaVal(7, 4, {100, 10, 4}).ToString(), "142"},
        {FormulaCaculator::CalcFormulaVal(4, 2, {1, 2}).ToString(), "163"},
        {FormulaCaculator::CalcFormulaVal(2, 3, {1, 2, 3}).ToString(), "16"},
        {TimeStamps::GetTimeStampAfterSec("1000", 2), "3000"},
    };
    for (const auto& [made, expected] : texts)
        EXPECT_EQ(made, expected);
    // The edges 30 and -45 both belong to direction 4; half a degree beyond either one gives
    // another direction.
    for (const auto& [angle, direction] : {std::pair(30.0f, 4), {30.5f, 5}, {-45.0f, 4}, {-45.5f, 7}, {180.0f, 3}})
        EXPECT_EQ(MathHelper::Angle2AnimDir(angle), direction) << angle;
    // The offset from the centre, (1, 0) in the XZ plane, becomes (0, 1) after a quarter turn, and
    // the height of 7 is kept.
    EXPECT_NEAR(glm::distance(MathHelper::RotatePosAroundPos({3, 7, 2}, {2, 0, 2}, 90), Vec3(2, 7, 3)), 0, 1e-5f);
    // Three colours sit at 0, 0.5 and 1, so 0.75 is halfway between 1 and 3.
    EXPECT_EQ(ColorGradientHelper::CalcualteColor({Color(0), Color(1), Color(3)}, 0.75f), Color(2));
    // Days are compared by calendar: 23:00 is just an hour and a half ago but already yesterday,
    // and the same day number in another month isn't today.
    EXPECT_TRUE(TimeStamps::IsYesterday(DateTime::Of(2026, 2, 28, 23)));
    EXPECT_FALSE(TimeStamps::IsToday(DateTime::Of(2026, 2, 1)));
    EXPECT_EQ(TimeStamps::GetTimeFromTimestamp(TimeStamps::GetTimeStamp(Clock::now())), Clock::now());
}

struct Waiter {
    // The method needs a stack frame of its own to be named in the trace. noinline keeps it from
    // merging into the test, and adding the dot leaves work after the inner call, which rules out
    // a tail call.
    [[gnu::noinline]] static std::string Serve() { return GetStackTraceModelName() + "."; }
};

TEST_F(CoreExtrasTest, ParsesBoolListsAndNamesTheCaller)
{
    // An empty entry keeps its place in the list and counts as false.
    EXPECT_THAT(String2ListBool("1|no||TRUE", '|'), ElementsAre(true, false, false, true));
    EXPECT_THAT(Waiter::Serve(), testing::EndsWith("->Waiter::Serve()."));
}

TEST_F(CoreExtrasTest, RunnerCatchesFaultsAndRunsOnlyRegisteredServices)
{
    Object owner;
    const Callback<int> good(&owner, [](int count) { Write("good " + std::to_string(count)); });
    const Callback<int> bad(&owner, [] { throw std::runtime_error("bad"); });
    std::exception_ptr fault;
    EXPECT_TRUE(ERunner::Run(good, 3) && ERunner::Run(fault, good, 4) && !fault);
    // Run catches the exception and returns false; this overload also hands it over, so it can be
    // rethrown with its type.
    EXPECT_FALSE(ERunner::Run(fault, bad, 1));
    EXPECT_THROW(std::rethrow_exception(fault), std::runtime_error);
    EXPECT_FALSE(ERunner::Run(bad, 1) || ERunner::Run(Callback<int>(), 1));
    EXPECT_FALSE(ERunner::Run(fault, Callback<int>(), 1));
    EXPECT_TRUE(fault) << "an empty callback should count as a fault";
    PurchaseModule& module = PurchaseModule::S();
    module.RegisterService("Thank", {&owner, [](const SoldItem& row) { Write("thanks for " + row.id); }});
    EXPECT_TRUE(module.ProcessPurchaseService({.id = "bag", .serviceKey = "Thank"}));
    // No service is registered under this key, and the next item has no key at all; neither may be
    // reported as processed.
    EXPECT_FALSE(module.ProcessPurchaseService({.id = "bag", .serviceKey = "system"}));
    EXPECT_FALSE(module.ProcessPurchaseService({.id = "bag"}));
    EXPECT_THAT(TakeEvents(), ElementsAre("good 3", "good 4", "thanks for bag"));
}

TEST_F(CoreExtrasTest, VibrationFollowsPatternUntilCancelled)
{
    engine::Settings::DeleteAll();
    engine::Device::shake = [](int milliseconds) { Write(std::to_string(milliseconds)); };
    // Pauses and vibrations alternate, beginning with a pause: 100 off, 200 on, 100 off, 300 on.
    // Just the on times reach shake.
    CustomVibration::S().Vibrate({100, 200, 100, 300});
    PassSeconds(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("200", "300"));
    // The 2 is the index to repeat from, so the last pair runs again and again. Vibrations start
    // at 0.1 s, 0.4 s and 0.8 s, which makes three within the first second.
    CustomVibration::S().Vibrate({100, 200, 100, 300}, 2);
    PassSeconds(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("200", "300", "300"));
    CustomVibration::S().Cancel(); // during a long vibration
    PassSeconds(1);
    // Cancelling stops the current vibration with a 0 and ends the repetition, so the 300 due at
    // 1.2 s doesn't come.
    EXPECT_THAT(TakeEvents(), ElementsAre("0"));
    // The hook is shared by later tests, which shouldn't write events through it.
    engine::Device::shake = nullptr;
}

TEST(Lists, RandomPicksRepeatOnlyWhenNeeded)
{
    const std::vector<int> list{1, 2, 3};
    EXPECT_THAT(GetRandomItemList(list, 3), testing::UnorderedElementsAre(1, 2, 3));
    const std::vector<int> five = GetRandomItemList(list, 5);
    EXPECT_EQ(five.size(), 5u);
    // No item may repeat before each has been picked once, so the first three of five are a full
    // set.
    EXPECT_THAT(SubArray(five, 0, 3), testing::UnorderedElementsAre(1, 2, 3));
    EXPECT_THAT(GetRandomItemList(list, 0), IsEmpty());
    // The upper bound is excluded, so only 4 and 5 are available and the nine requested numbers
    // shrink to two.
    EXPECT_THAT(GetRandomArray(9, 4, 6), testing::UnorderedElementsAre(4, 5));
    EXPECT_THROW(SubArray(list, 2, 2), std::out_of_range);
}

TEST(MathHelper, IntegerVectorsNeverFail)
{
    const Vector2Int place{{7, -7}};
    // Division truncates, so -7 / 2 is -3 and not -4. Dividing by zero gives the zero vector, and
    // an index out of range reads as 0.
    EXPECT_EQ(place / 2, (Vector2Int{{3, -3}}));
    EXPECT_EQ(place / 0, Vector2Int::zero());
    EXPECT_EQ(2 * place - place, place);
    EXPECT_EQ(place[5], 0);
}

TEST(ItemPairHandler, MergesCountsOfTheSameItem)
{
    ItemPairHandler items;
    items.AddItemCount(1001, 2);
    items.AddItemCount(1001, 3);
    // The second call adds to the existing entry, 2 + 3 = 5, and an unknown item counts as 0.
    EXPECT_EQ(items.a.size(), 1u);
    EXPECT_EQ(items.GetItemCount(1001), 5);
    EXPECT_EQ(items.GetItemCount(7), 0);
}

TEST(Pools, RecycledListKeepsCapacityAndLastReleaseIsReported)
{
    std::vector<int> list(100);
    const int* const room = list.data();
    // The vector is moved in, so its buffer goes to the pool and can come back with the next
    // Allocate, empty but with its capacity.
    ListPool<int>::Recycle(std::move(list));
    list = ListPool<int>::Allocate();
    EXPECT_TRUE(list.empty() && list.data() == room);

    struct Lamp : RefCounter {
        void OnZeroRef() override { isOff = true; }
        bool isOff = false;
    } lamp;
    lamp.AddRef();
    lamp.AddRef();
    lamp.SubRef();
    EXPECT_FALSE(lamp.isOff);
    lamp.SubRef();
    EXPECT_TRUE(lamp.isOff);
}

TEST(AudioClipData, SortsByNumberAndSkipsDuplicates)
{
    AudioClipData sounds;
    for (const char* const name : {"blow_10", "blow_2", "blow", "blow_2"})
        sounds.AddAudioClip(Asset<engine::AudioClip>::Own(name, std::make_unique<engine::AudioClip>("", 1.0f)));
    sounds.SortAsFileName();
    // The repeated blow_2 is dropped. ASSERT ends the test on a wrong size, so the indexes below
    // stay in range.
    ASSERT_EQ(sounds.m_AudioClips.size(), 3u);
    EXPECT_EQ(sounds.m_AudioClips[0].name(), "blow");
    EXPECT_EQ(sounds.m_AudioClips[2].name(), "blow_10");
}

TEST_F(CoreExtrasTest, UpdateCallbackRunsEachFrameWithoutComponent)
{
    // game:: is needed because testing::Test has a member named Run, which would be found first
    // inside a test body. The same callback is used for adding and removing.
    const game::Run<> call(&AppLoopMgr::S(), [] { Write("frame"); });
    AppLoopMgr::S().AddUpdate(call);
    RunFrames(2);
    AppLoopMgr::S().RemoveUpdate(call);
    RunFrames(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("frame", "frame"));
}

TEST_F(CoreExtrasTest, StrategyReceivesSyncAndAsyncLoads)
{
    engine::Pack::Mount("content");
    struct Story : ResLoaderStrategy {
        void OnSyncLoadFinish(ResLoader&, IRes& res, bool isLoaded) override
        {
            Write(res.name() + (isLoaded ? " now" : "?"));
        }
        void OnAsyncLoadFinish(ResLoader&, IRes& res, bool) override { Write(res.name() + " later"); }
        void OnAllTaskFinish(ResLoader&) override { Write("all"); }
    } story;
    const auto loader = ResLoader::Allocate("story");
    story.LoadSync(*loader, {"Icon_Coin"});
    EXPECT_THAT(TakeEvents(), ElementsAre("Icon_Coin now", "all"));
    story.LoadAsync(*loader, {"Icon_Gem"});
    // The asynchronous load ends in a later frame, so it gets 60 of them before the events are
    // checked.
    RunFrames(60);
    EXPECT_THAT(TakeEvents(), ElementsAre("Icon_Gem later", "all"));
    // The loader allocated last stands at the end of the active list.
    EXPECT_EQ(ResLoader::active().back(), loader.get());
    engine::Pack::Clear();
}
} // namespace game
