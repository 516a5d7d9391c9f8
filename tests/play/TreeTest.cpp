#include <vector>

#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "game/nature/TreeCtrller.h"
#include "tests/TestWorld.h"

using namespace game;

static TreeCtrller& Tree(int number)
{
    return *engine::Scene::Find("Building_1")->Child(Format("Tree_{0}", number))->Find<TreeCtrller>();
}

// Each blow gives a piece for every quarter of the tree that it finishes.
TEST(TreeTest, GivesAPieceForEachStepThatABlowCrosses)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        struct Story {
            std::vector<float> blows;
            std::vector<int> pieces;
            bool stands;
        };
        const std::vector<Story> stories = {
            {{30, 30, 30, 30}, {1, 1, 1, 1}, false},
            {{10, 10, 10}, {0, 0, 1}, true},
            {{25, 25}, {1, 1}, true},
            {{200, 200}, {8, 0}, false}, // what is felled gives nothing more
        };
        for (int i = 0; i < int(stories.size()); ++i) {
            std::vector<int> pieces;
            for (const float blow : stories[std::size_t(i)].blows)
                pieces.push_back(Tree(i).OnChop(blow));
            EXPECT_EQ(pieces, stories[std::size_t(i)].pieces) << "story " << i;
            EXPECT_EQ(Tree(i).IsTreeChoppable(), stories[std::size_t(i)].stands) << "story " << i;
        }
    });
}

TEST(TreeTest, KeepsItsSizeHoweverOftenItIsShaken)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const SceneObject& tree = Tree(0).object();
        const Vec3 size = tree.localScale();
        for (int i = 0; i < 5; ++i) {
            Tree(0).OnChop(1);
            TestWorld::Run(0.05);
        }
        TestWorld::Run(0.5);
        EXPECT_LT(glm::distance(tree.localScale(), size), 1e-4f);
    });
}
