#include "engine/base/Object.h"

#include <gtest/gtest.h>

#include "engine/base/Callback.h"
#include "engine/base/Value.h"

namespace engine {
namespace {
struct Box : Object {
    explicit Box(int n = 0) : number(n) {}
    void Grow(int by) { number += by; }
    void GrowByOne() { ++number; }
    int number;
};

// A callback that leaves out only some arguments could silently get the wrong ones.
static_assert(!std::is_constructible_v<Callback<float, int>, Box*, void (Box::*)(int)>);
static_assert(!std::is_constructible_v<Callback<int, float>, Box*, void (Box::*)(int)>);
} // namespace

TEST(Ref, FollowsRecordThroughVectorReallocation)
{
    std::vector<Box> list;
    list.emplace_back(1);
    const Ref first = list[0];
    for (int i = 2; i < 100; ++i)
        list.emplace_back(i);
    const Ref ninth = list[8];
    EXPECT_EQ(first->number, 1);
    list.erase(list.begin());
    EXPECT_FALSE(first);
    EXPECT_EQ(ninth->number, 9);
    EXPECT_EQ(ninth.get(), &list[7]);
    const Box copy = list[7];
    EXPECT_EQ(ninth.get(), &list[7]) << "copying an object must not move its references";
    list.clear();
    EXPECT_THROW(ninth->number = 1, MissingObject);
}

TEST(Ref, ExpiresWhenItsSlotIsReused)
{
    auto box = std::make_unique<Box>();
    const Ref<Box> old = *box;
    InvalidateRefs(*box);
    const Ref<Box> fresh = *box;
    EXPECT_FALSE(old);
    EXPECT_TRUE(fresh);
    box = std::make_unique<Box>();
    const Ref<Box> next = *box;
    EXPECT_FALSE(fresh);
    EXPECT_FALSE(old == next);
}

TEST(Ref, SlotWithExhaustedGenerationsIsNeverReused)
{
    auto box = std::make_unique<Box>();
    const std::uint32_t slot = Ref<Box>(*box).id().slot;
    detail::slots[slot].generation = UINT32_MAX; // as after four billion owners
    const Ref<Box> last = *box;
    box = std::make_unique<Box>();
    EXPECT_FALSE(last);
    EXPECT_NE(Ref<Box>(*box).id().slot, slot);
}

TEST(Callback, ExpiresWithItsOwnerAndComparesByIdentity)
{
    auto box = std::make_unique<Box>();
    int sum = 0;
    const Callback<int> method{box.get(), &Box::Grow}, shorter{box.get(), &Box::GrowByOne};
    const Callback<int> lambda{box.get(), [&sum](int n) { sum += n; }}, twin = lambda;
    const auto paid = Callback<int>::Always([&sum](int n) { sum += 100 * n; });
    EXPECT_EQ(method, (Callback<int>{box.get(), &Box::Grow}));
    EXPECT_FALSE(method == shorter);
    EXPECT_EQ(lambda, twin);
    for (const auto& call : {method, shorter, lambda, paid})
        call(2);
    EXPECT_EQ(box->number, 3);
    EXPECT_EQ(sum, 202);
    box = nullptr;
    for (const auto& call : {method, shorter, lambda, paid})
        call(2);
    EXPECT_EQ(sum, 402);
    EXPECT_FALSE(method);
}

TEST(Signal, RemovalTakesEffectAtOnceAndFaultsAreIsolated)
{
    Box a, b;
    Signal<int> signal;
    signal.Add({&a, [&](Box* self, int) {
                    ++self->number;
                    signal.Remove({&b, &Box::Grow});
                    throw std::runtime_error("a faulty listener");
                }});
    signal.Add({&b, &Box::Grow});
    signal(5);
    EXPECT_EQ(b.number, 5);
    signal(5);
    EXPECT_EQ(a.number, 2);
    EXPECT_EQ(b.number, 5);
}

TEST(Args, ConvertsMatchingValuesAndFallsBackOtherwise)
{
    Box box(4);
    const std::vector<int> record{1, 2};
    const Args args{7,     "12.5", std::int64_t(1) << 40, Ref(box), Vec3(1, 2, 3),
                    2.75f, true,   Value::List({1, "x"}), record};
    EXPECT_EQ(args.Double(1), 12.5);
    EXPECT_EQ(args.Long(2), std::int64_t(1) << 40);
    EXPECT_EQ(args.Int(2), std::numeric_limits<int>::max());
    EXPECT_EQ(args.Ref<Box>(3)->number, 4);
    EXPECT_EQ(args.Point(4).y, 2);
    EXPECT_EQ(args.Int(5), 2);
    EXPECT_TRUE(args.Bool(6));
    EXPECT_EQ(args.List(7).Text(1), "x");
    EXPECT_EQ(args.Record<std::vector<int>>(8).size(), 2u);
    EXPECT_EQ(args.Int(99, -1), -1);
    EXPECT_EQ(args.Text(0), "");
    EXPECT_FALSE(args.Ref<Box>(0));
}
} // namespace engine
