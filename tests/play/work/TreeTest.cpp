#include <cmath>
#include <vector>

#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "game/debug/Commands.h"
#include "game/nature/TreeCtrller.h"
#include "game/records/PlayerInfoMgr.h"
#include "tests/TestWorld.h"

using namespace game;

static TreeCtrller& Source(const char* area, int number)
{
    return *engine::Scene::Find(area)->Child(Format("Tree_{0}", number))->Find<TreeCtrller>();
}
static TreeCtrller& Tree(int number) { return Source("Building_1", number); }

// Each hit yields one piece for every quarter of the tree that it completes.
TEST(TreeTest, YieldsOnePieceForEachCompletedStep)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        struct Case {
            std::vector<float> hits; // damage
            std::vector<int> pieces; // after each hit
            bool isStanding;         // after the last one
        };
        const std::vector<Case> cases = {
            {{30, 30, 30, 30}, {1, 1, 1, 1}, false},
            {{10, 10, 10}, {0, 0, 1}, true},
            {{25, 25}, {1, 1}, true},
            {{200, 200}, {8, 0}, false}, // a felled tree yields nothing more
        };
        for (int i = 0; i < int(cases.size()); ++i) {
            std::vector<int> pieces;
            for (const float damage : cases[std::size_t(i)].hits)
                pieces.push_back(Tree(i).OnChop(damage));
            EXPECT_EQ(pieces, cases[std::size_t(i)].pieces) << "case " << i;
            EXPECT_EQ(Tree(i).IsTreeChoppable(), cases[std::size_t(i)].isStanding) << "case " << i;
        }
        EXPECT_EQ(PlayerInfoMgr::data().deeds.trees, 2) << "the postcard should count felled trees";
    });
}

TEST(TreeTest, KeepsItsPoseAfterRepeatedHits)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        for (const char* const area : {"Building_1", "Building_3"}) {
            const SceneObject& source = Source(area, 0).object();
            const Vec3 size = source.localScale();
            const Quat turn = source.localRotation();
            for (int i = 0; i < 5; ++i) {
                Source(area, 0).OnChop(1);
                TestWorld::Run(0.05);
            }
            TestWorld::Run(0.5);
            EXPECT_LT(glm::distance(source.localScale(), size), 1e-4f) << area;
            EXPECT_GT(std::abs(glm::dot(source.localRotation(), turn)), 1 - 1e-5f) << area;
        }
    });
}

TEST(TreeTest, RockLeavesRubbleUntilItRegrows)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        TreeCtrller& rock = Source("Building_3", 0);
        const Ref<SceneObject> rubble = rock.object().Child("Stump");
        EXPECT_FALSE(rubble->isActive());
        rock.OnChop(100);
        EXPECT_TRUE(rubble->isActive());
        EXPECT_EQ(PlayerInfoMgr::data().deeds.trees, 0);
        EXPECT_FALSE(rock.object().Child("Stand")->isActive());
        EXPECT_FALSE(TestWorld::RunUntil([&rock] { return rock.IsTreeChoppable(); }, 44));
        EXPECT_TRUE(TestWorld::RunUntil([&rock] { return rock.IsTreeChoppable(); }, 2));
        EXPECT_FALSE(rubble->isActive());
    });
}

TEST(TreeTest, FelledTreeRegrowsAfterItsOwnTimeDespiteRain)
{
    constexpr int SHOWER = 12; // seconds
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Tree(0).OnChop(100);
        RunCommand("rain");
        TestWorld::Run(SHOWER);
        EXPECT_FALSE(Tree(0).IsTreeChoppable());
        EXPECT_FALSE(TestWorld::RunUntil([] { return Tree(0).IsTreeChoppable(); }, 44 - SHOWER));
        EXPECT_TRUE(TestWorld::RunUntil([] { return Tree(0).IsTreeChoppable(); }, 2));
    });
}
