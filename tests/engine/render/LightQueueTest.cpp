#include "engine/render/LightQueue.h"

#include <algorithm>
#include <random>

#include <gtest/gtest.h>

namespace engine {
// An object that has come to rest casts its shadow as a moving one until a circle that contains it is redrawn. The
// region must then be redrawn with the object, and no resting object may be forgotten.
static void LetManyRest(unsigned seed)
{
    std::mt19937 dice(seed);
    const auto roll = [&dice](float low, float high) { return std::uniform_real_distribution(low, high)(dice); };
    const LightQueue::View view{.width = 10};
    LightQueue queue;
    ASSERT_TRUE(queue.AddChanges({}, view));
    queue.Begin(view);
    std::vector<LightQueue::Change> resting; // they cast dynamic shadows until their region is redrawn
    for (int frame = 0; frame < 200 || (frame < 5000 && !resting.empty()); ++frame) {
        std::vector<LightQueue::Change> changes;
        for (int i = 0; frame < 200 && frame % 20 == 0 && i < 30; ++i)
            changes.push_back({{roll(-10, 10), 0, roll(-10, 10)}, roll(0.2f, 1), i % 2 == 0});
        std::ranges::copy_if(changes, std::back_inserter(resting), [](const auto& change) { return !change.hasLeft; });
        ASSERT_FALSE(queue.AddChanges(changes, view)) << "all changes are within the same region";
        const std::optional<LightQueue::Change> taken = queue.Take(view);
        if (!taken)
            continue;
        const auto settled = std::erase_if(resting, [&taken](const LightQueue::Change& thing) {
            return glm::distance(thing.middle, taken->middle) + thing.radius <= taken->radius;
        });
        EXPECT_FALSE(settled > 0 && taken->hasValidDepths) << "in frame " << frame << " an object lost its shadow";
    }
    EXPECT_TRUE(resting.empty()) << "some changes were never processed";
}

TEST(LightQueueTest, RestingObjectsNeverLoseTheirShadows)
{
    for (unsigned seed = 0; seed < 100; ++seed) {
        SCOPED_TRACE(seed);
        LetManyRest(seed);
    }
}
} // namespace engine
