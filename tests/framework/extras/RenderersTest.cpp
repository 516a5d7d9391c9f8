#include "framework/extras/ui/Renderers.h"

#include "engine/render/MeshModifiers.h"
#include "engine/render/MeshRenderer.h"
#include "framework/extras/ui/CaptureHelper.h"
#include "framework/extras/ui/ViewBehaviours.h"
#include "framework/extras/ui/WorldRoot.h"
#include "framework/ui/SpriteSet.h"
#include "tests/framework/extras/ExtrasUiTest.h"

using testing::ElementsAre, testing::IsEmpty;

namespace game {
TEST_F(ExtrasUiTest, CombinedMeshMatchesItsPieces)
{
    const Ref<SceneObject> heap =
        Build(R"({ "name": "heap", "at": [5, 1, 0], "turn": [0, 90, 0], "components": [ { "class": "CombineMesh" } ],
        "children": [ { "name": "near", "model": "rock_small" }, { "name": "far", "model": "rock_small", "at": [0, 0, 40], "scale": 2 } ] })");
    const auto rock = heap->Child("near")->Find<engine::MeshRenderer>()->shown();
    RunFrames(2);
    EXPECT_FALSE(heap->Child("near")->isActive() || heap->Child("far")->isActive());
    const auto whole = heap->Find<engine::MeshRenderer>()->shown();
    ASSERT_EQ(whole->parts.size(), 1u);
    const engine::ModelPart &one = rock->parts.at(0), &both = whole->parts.at(0);
    EXPECT_EQ(both.count, 2 * one.count);
    EXPECT_NEAR(both.middle.z, 20, 3 * one.radius) << "the centre should be relative to the heap";
    const auto mesh = whole->ReadMesh();
    const auto height = [&mesh, &both](std::uint32_t corner) {
        return float(mesh->vertices.at(mesh->indices.at(corner)).place[1]) * both.step;
    };
    for (std::uint32_t i = 0; i < one.count; ++i)
        ASSERT_NEAR(height(one.count + i), 2 * height(i), 0.01f);
}

TEST_F(ExtrasUiTest, MaterialAppliesUntilReplaced)
{
    engine::Files::Write(folder + "/more/models/Gold.json", R"({"tint": "#FF0000", "offset": [0.5, 0]})");
    engine::Pack::Mount(folder + "/more");
    SceneObject& rock =
        Build(R"({ "name": "rock", "model": "rock_small", "components": [{ "class": "MeshUpdater" }] })");
    const engine::MeshRenderer& look = *rock.Find<engine::MeshRenderer>();
    rock.Find<MeshUpdater>()->SetMaterial("Gold");
    EXPECT_EQ(look.color(), engine::Color(1, 0, 0, 1));
    EXPECT_EQ(look.beltOffset(), 0.5f);
    rock.Find<MeshUpdater>()->SetMesh("no_such_model", "");
    EXPECT_EQ(rock.Find<engine::MeshRenderer>()->shown().name(), "rock_small");
    ShaderFinder::SetShaderRecursively(rock, "Water");
    EXPECT_EQ(rock.Find<engine::SurfaceOverride>()->surface(), engine::Surface::Water);
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    ShaderFinder::SetShaderRecursively(rock, "Skin"); // the rock has no bones
    EXPECT_THAT(TakeWarnings(), ElementsAre(testing::HasSubstr("Not Find Shader:Skin")));
    rock.Find<MeshUpdater>()->SetMaterial("Silver"); // which doesn't exist
    EXPECT_EQ(look.color(), engine::Color(1));
    EXPECT_EQ(look.beltOffset(), 0);
}

TEST_F(ExtrasUiTest, ViewSpritesTakePrecedenceOverGlobalOnes)
{
    SceneObject& view = Build(R"({ "name": "view", "children": [ { "name": "part" } ], "components": [
        { "class": "SpriteSet", "m_AtlasName": "usual", "m_SpriteList": ["Icon_Gem"] } ] })",
                              Screen());
    const Ref<SceneObject> part = view.Child("part");
    const auto viewSprite = Asset<engine::Sprite>::Own("Icon_Gem", std::make_unique<engine::Sprite>());
    EXPECT_EQ(SpriteSet::FindSprite(*part, "Icon_Gem"), engine::Assets::Load<engine::Sprite>("Icon_Gem"));
    view.Add<SpriteSet>().AddSprite(viewSprite);
    EXPECT_EQ(SpriteSet::FindSprite(*part, "Icon_Gem"), viewSprite) << "the view's sprite should take precedence";
    EXPECT_EQ(SpriteSet::FindSprite(*part, "Icon_Coin"), engine::Assets::Load<engine::Sprite>("Icon_Coin"));
    EXPECT_FALSE(SpriteSet::FindSprite(*part, "Icon_Coin", false)) << "must not search the global sprites";
    EXPECT_FALSE(SpriteSet::FindSprite(*part, "no_such_picture"));
    EXPECT_THAT(TakeWarnings(), ElementsAre(testing::HasSubstr("Not Find Sprite:Icon_Coin"),
                                            testing::HasSubstr("Not Find Sprite:no_such_picture")));
}

TEST_F(ExtrasUiTest, WorldRootIsFoundInScene)
{
    SceneObject& root = Build(
        R"({ "name": "world", "components": [ { "class": "WorldRoot", "m_WorldCamera": null, "m_EnvironmentRoot": "trees" } ],
             "children": [ { "name": "trees" } ] })");
    EXPECT_EQ(WorldMgr::S().worldRoot()->environmentRoot()->parent(), Ref(root));
}

TEST_F(ExtrasUiTest, ExcessiveMemoryUseIsLoggedOnce)
{
    SceneObject& object = Build(
        R"({ "name": "memory", "components": [ { "class": "MemoryMgr", "m_MaxMemoryUse": 0, "m_MaxHeapMemoryUse": 9999 } ] })");
    const Ref<MemoryMgr> memory = object.Find<MemoryMgr>();
    memory->MonitorMemorySize();
    memory->MonitorMemorySize();
    const std::vector<std::string> errors = TakeWarnings();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_THAT(errors[0], testing::HasSubstr("总内存超标告警"));
    EXPECT_THAT(memory->Figures(), testing::HasSubstr("ResLoader: "));
}
} // namespace game
