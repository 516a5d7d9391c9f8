/*
 * Checks small containers, random picks, pools and scene helpers through their public calls, with
 * values small enough to trace by hand. The plain tests need no scene, while those on
 * ExtrasCoreTest create scene objects and let frames pass with RunFrames. In the pool tests an
 * object goes to the caller through Allocate and back through Recycle, and a strategy may step in
 * on the way. Later checks build on the state left by earlier steps, so statements within a test
 * can't be reordered freely.
 */
#include <gmock/gmock.h>

#include "engine/scene/Scene.h"
#include "engine/scene/Spawn.h"
#include "framework/extras/core/Collections.h"
#include "framework/extras/core/Lists.h"
#include "framework/extras/core/Pools.h"
#include "framework/extras/core/SceneObjectPool.h"
#include "framework/extras/data/AudioClipData.h"
#include "framework/extras/data/ItemPair.h"
#include "framework/extras/ui/SceneExtensions.h"
#include "tests/framework/extras/ExtrasCoreTest.h"

using testing::ElementsAre, testing::IsEmpty;

namespace game {
TEST(Collections, KeepTheirOrder)
{
    SCLinkedList<int> list;
    for (const int number : {1, 2, 3})
        list.InsertTail(number);
    EXPECT_EQ(list.Query(3), 2);
    // Both calls must fail: 5 isn't in the list, and index 3 is one past the last of three
    // elements.
    EXPECT_FALSE(list.Remove(5) || list.RemoveAt(3));
    struct Sum : IListVisitor<int> {
        // Appending each number as a decimal digit makes the visiting order visible: 0 becomes 1,
        // then 12, then 123.
        void Visit(const int& number) override { sum = 10 * sum + number; }
        int sum = 0;
    } visitor;
    list.Accept(visitor);
    EXPECT_EQ(visitor.sum, 123);
    // Remove(1) leaves 2 and 3, and the index -1 then takes the head, 2. The && fixes this order.
    EXPECT_TRUE(list.Remove(1) && list.RemoveAt(-1));
    EXPECT_THAT(list, ElementsAre(3));
    SCStack<int> stack;
    EXPECT_EQ(stack.Pop(), 0);
    stack.Push(1);
    stack.Push(2);
    EXPECT_EQ(stack.Pop(), 2);
    struct Element {
        float score;
        char name;
        float SortScore() const { return score; }
        // Sorting uses the score alone, but equality compares the name too, so {3, 'a'} matches
        // neither 'b' nor 'd'.
        bool operator==(const Element&) const = default;
    };
    SCBinarySearchTree<Element> tree;
    for (const Element element : {Element{5, 'a'}, Element{3, 'b'}, Element{8, 'c'}, Element{3, 'd'}})
        tree.Insert(element);
    tree.Remove({5, 'a'});
    tree.Remove({3, 'a'}); // not in the tree
    std::string names;
    tree.Accept([&names](const Element& element) { names += element.name; });
    // With 'a' gone the visit goes by rising score, 3, 3, 8, and equal scores keep their insertion
    // order, 'b' before 'd'.
    EXPECT_EQ(names, "bdc");
}

TEST(Lists, RandomPicksRepeatOnlyWhenNeeded)
{
    const std::vector<int> list{1, 2, 3};
    EXPECT_THAT(GetRandomItemList(list, 3), testing::UnorderedElementsAre(1, 2, 3));
    // Five picks from three items need repeats, but the first three must still cover the whole
    // list.
    const std::vector<int> five = GetRandomItemList(list, 5);
    EXPECT_EQ(five.size(), 5u);
    EXPECT_THAT(SubArray(five, 0, 3), testing::UnorderedElementsAre(1, 2, 3));
    EXPECT_THAT(GetRandomItemList(list, 0), IsEmpty());
    // Nine numbers are asked for, but the range from 4 up to and excluding 6 holds just two, so
    // the result is shorter.
    EXPECT_THAT(GetRandomArray(9, 4, 6), testing::UnorderedElementsAre(4, 5));
    EXPECT_THROW(SubArray(list, 2, 2), std::out_of_range);
}

TEST(ItemPairHandler, MergesCountsOfTheSameItem)
{
    ItemPairHandler items;
    items.AddItemCount(1001, 2);
    items.AddItemCount(1001, 3);
    EXPECT_EQ(items.a.size(), 1u);
    EXPECT_EQ(items.GetItemCount(1001), 5);
    EXPECT_EQ(items.GetItemCount(7), 0);
}

TEST(AudioClipData, SortsByNumberAndSkipsDuplicates)
{
    AudioClipData sounds;
    for (const char* const name : {"blow_10", "blow_2", "blow", "blow_2"})
        sounds.AddAudioClip(Asset<engine::AudioClip>::Own(name, std::make_unique<engine::AudioClip>("", 1.0f)));
    // Sorting by the number gives blow, blow_2, blow_10; sorting as text would put blow_10 before
    // blow_2.
    sounds.SortAsFileName();
    ASSERT_EQ(sounds.m_AudioClips.size(), 3u);
    EXPECT_EQ(sounds.m_AudioClips[0].name(), "blow");
    EXPECT_EQ(sounds.m_AudioClips[2].name(), "blow_10");
}

TEST(Pools, RecycledListKeepsCapacityAndLastReleaseIsReported)
{
    std::vector<int> list(100);
    const int* const memory = list.data();
    ListPool<int>::Recycle(std::move(list));
    list = ListPool<int>::Allocate();
    // The same address shows that the pool emptied the vector but kept its buffer.
    EXPECT_TRUE(list.empty() && list.data() == memory);

    struct Counted : RefCounter {
        void OnZeroRef() override { isReleased = true; }
        bool isReleased = false;
    } counted;
    counted.AddRef();
    counted.AddRef();
    counted.SubRef();
    EXPECT_FALSE(counted.isReleased);
    counted.SubRef();
    EXPECT_TRUE(counted.isReleased);
}

TEST_F(ExtrasCoreTest, PooledObjectsAreResetAndRecycledOnce)
{
    SceneObject& panel = SceneObject::Create("panel");
    SceneObject& original = SceneObject::Create("bubble");
    SceneObjectPoolGroup pools(panel);
    // The pool creates one object ahead and keeps two idle at most; the limit doesn't stop a third
    // from being handed out.
    pools.AddPool("bubbles", original, 2, 1);
    const Ref<SceneObject> first = pools.Allocate("bubbles"), second = pools.Allocate("bubbles");
    const Ref<SceneObject> third = pools.Allocate("bubbles");
    EXPECT_FALSE(first->isActiveInScene()) << "should stay inactive until it has a parent";
    first->SetParent(panel);
    EXPECT_TRUE(first->isActiveInScene());
    first->SetPosition({1, 2, 3});
    SceneObject* const address = first.get();
    pools.Recycle(first);
    // The second call must change nothing. Had the object been stored twice, two later allocations
    // would share it, which the check against address below would reveal.
    pools.Recycle(first);
    EXPECT_FALSE(first);
    const Ref<SceneObject> again = pools.Allocate("bubbles");
    EXPECT_EQ(again.get(), address);
    EXPECT_EQ(again->localPosition(), Vec3(0));
    EXPECT_NE(pools.Allocate("bubbles").get(), address);
    for (const Ref<SceneObject>& instance : {again, second, third})
        pools.Recycle(instance);
    RunFrames(1);
    EXPECT_FALSE(third) << "the pool should keep two objects at most";
    SceneObjectPool limited("limited", panel, original);
    limited.SetMaxCreateCount(1);
    const Ref<SceneObject> only = limited.Allocate();
    // Here the limit is on creation: a second request gets an empty reference until the single
    // object comes back.
    EXPECT_FALSE(limited.Allocate());
    limited.Recycle(only);
    EXPECT_TRUE(limited.Allocate());
    pools.RemovePool("bubbles");
    RunFrames(1);
    EXPECT_FALSE(engine::Scene::Find("bubbles"));
    for (const Ref<SceneObject>& root : engine::Scene::roots())
        EXPECT_TRUE(root->name() != "[Spawned]" || root->childCount() == 0) << "instances were left behind";
    EXPECT_FALSE(pools.Allocate("bubbles"));
}

TEST_F(ExtrasCoreTest, StrategyCustomisesAllocationAndRecycling)
{
    struct RecordingStrategy : ISceneObjectPoolStrategy {
        void ProcessContainer(SceneObject& container) override { container.SetPosition({7, 0, 0}); }
        void OnAllocate(SceneObject& instance) override { instance.SetLocalScale(2); }
        void OnRecycle(SceneObject& instance) override { lastPosition = instance.position(); }
        Vec3 lastPosition{0};
    };
    const auto strategy = std::make_shared<RecordingStrategy>();
    SceneObjectPoolGroup pools(SceneObject::Create("parent"), strategy);
    pools.AddPool("pool", SceneObject::Create("original"), -1, 2);
    EXPECT_EQ(strategy->lastPosition, Vec3(0)) << "OnRecycle must not be called for preallocated objects";
    const Ref<SceneObject> instance = pools.Allocate("pool");
    EXPECT_TRUE(instance->isActiveInScene()) << "an allocated object should be active";
    EXPECT_EQ(instance->localScale(), Vec3(2));
    pools.Recycle(instance);
    // OnRecycle sees the instance after its return to the container, which ProcessContainer moved
    // to x = 7.
    EXPECT_EQ(strategy->lastPosition, Vec3(7, 0, 0));
}

TEST_F(ExtrasCoreTest, DespawnsAllInstancesOfTemplate)
{
    const auto original =
        engine::Asset<engine::Template>::Own("original", engine::ReadTemplate(R"({ "name": "original" })", "original"));
    std::vector<Ref<SceneObject>> instances;
    for (int i = 0; i < 3; ++i)
        instances.push_back(engine::Spawn(original).Release());
    SceneObject& parent = SceneObject::Create("parent");
    instances[1]->SetParent(parent);
    EXPECT_TRUE(SceneExtensions::IsMyChild(parent, *instances[1]));
    EXPECT_FALSE(SceneExtensions::IsMyChild(parent, parent) || SceneExtensions::IsMyChild(parent, *instances[0]));
    EXPECT_THAT(SceneExtensions::FindChildrenRecursively(parent, instances[1]->name()), ElementsAre(instances[1]));
    EXPECT_FALSE(SceneExtensions::DespawnAllByPool(parent));
    // One instance is enough to find the rest, even the one moved under parent.
    EXPECT_TRUE(SceneExtensions::DespawnAllByPool(*instances[0]));
    EXPECT_FALSE(instances[0] || instances[1] || instances[2]);
    EXPECT_FALSE(parent.isDying());
}
} // namespace game
