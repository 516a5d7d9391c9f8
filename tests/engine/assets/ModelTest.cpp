#include "engine/assets/Model.h"

#include <random>

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/assets/Font.h"
#include "engine/assets/ModelIndex.h"
#include "engine/assets/ModelReader.h"
#include "engine/assets/PackWriter.h"
#include "engine/assets/Picture.h"
#include "engine/assets/Png.h"
#include "engine/assets/Sprite.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {
using testing::ElementsAre, testing::FloatEq;

class ModelTest : public testing::Test {
protected:
    ModelTest()
    {
        EXPECT_TRUE(Pack::Mount("content"));
        // Added after mounting, so the count starts with the test's own loads. The listener writes
        // to a member through a pointer, and the destructor therefore removes it.
        m_listener = AddLogListener([](void* lines, const LogEntry&) { ++*static_cast<int*>(lines); }, &m_logLines);
    }
    ~ModelTest() override
    {
        RemoveLogListener(m_listener);
        Pack::Clear();
    }
    static std::string Glb(const char* name) { return Pack::Read(Pack::Find(name, ".glb")).value_or(""); }

    int m_listener = 0, m_logLines = 0;
};
} // namespace

// Flips one bit in every seventh byte of a small pack. Each time, the pack may refuse to mount or
// the file may refuse to be read, but content that is returned must equal the original.
TEST_F(ModelTest, DamagedPackNeverReturnsWrongContent)
{
    Pack::Clear();
    // The process id keeps test processes that run at the same time from overwriting each other's
    // file.
    const std::string path = testing::TempDir() + "pack" + std::to_string(getpid());
    // Random bytes hardly compress, so they fill most of the pack and most flips hit them.
    std::string noise(5000, '\0');
    std::ranges::generate(noise, std::mt19937(3));
    ASSERT_TRUE(WritePack(path, {{"config/Noise.txt", noise}, {"config/Words.txt", std::string(300, 'a') + "end"}}));
    const std::string intact = *Files::Read(path);
    int refused = 0;
    for (std::size_t i = 60; i < intact.size() - 300; i += 7) {
        std::string wrong = intact;
        wrong[i] ^= 4;
        Files::Write(path, wrong);
        if (!Pack::Mount(path))
            continue;
        const auto read = Pack::Read("config/Noise.txt");
        EXPECT_TRUE(!read || *read == noise) << i;
        refused += !read;
        Pack::Clear();
    }
    // Refused mounts aren't counted here. The limit proves that many flips got as far as reading
    // the file; the noise alone offers about 5000 / 7 = 714 places.
    EXPECT_GT(refused, 100);
    Files::Delete(path);
}

TEST_F(ModelTest, ModelsUseGameAxesAndKeepTheirNodes)
{
    const Asset<Model> factory = Assets::Load<Model>("Factory_Wood1");
    const ModelNode* const first = factory->find("InPoint0");
    ASSERT_TRUE(first);
    EXPECT_EQ(factory->nodes.at(std::size_t(first->parent)).name, "LstInPoints");
    EXPECT_FALSE(factory->find("Nobody"));

    // The quay side of the boat is at +x in the game, and all vertices lie within the part's bounding sphere and box.
    for (const char* name : {"Boat_Small", "player", "land0_1_2"}) {
        const Asset<Model> model = Assets::Load<Model>(name);
        const auto mesh = model->ReadMesh();
        for (const ModelPart& part : model->parts)
            for (std::uint32_t i = part.first; i < part.first + part.count; ++i) {
                const auto& corner = mesh->vertices.at(mesh->indices.at(i)).place;
                // Vertices are stored as multiples of the part's step and must be scaled before
                // they can be compared with its middle, radius and reach.
                const Vec3 place = Vec3(corner[0], corner[1], corner[2]) * part.step, offset = place - part.middle;
                ASSERT_LT(glm::length(offset), part.radius * 1.01f + 0.01f) << name;
                ASSERT_TRUE(glm::all(glm::lessThanEqual(glm::abs(offset), part.reach + part.step))) << name;
            }
    }
    EXPECT_GT(Assets::Load<Model>("Boat_Small")->parts.at(0).middle.x, 0.5f) << "the model must not be mirrored";
}

TEST_F(ModelTest, MaterialWithoutTextureUsesItsOwnColour)
{
    std::string glb = Glb("Chest_1");
    const std::string picture = "\"baseColorTexture\":{\"index\":0}";
    std::string colour = "\"baseColorFactor\":[1,0,1,1]";
    // The new text has 27 characters and the old one 30. Padding it with spaces, which JSON
    // ignores, keeps the chunk lengths and offsets in the file valid.
    colour.resize(picture.size(), ' ');
    const std::size_t place = glb.find(picture);
    ASSERT_NE(place, std::string::npos);
    const Model model = ReadModel(glb.replace(place, picture.size(), colour), "x");
    for (const auto& corner : model.mesh->vertices) {
        ASSERT_EQ(corner.color[0], 255);
        ASSERT_EQ(corner.color[1], 0);
        ASSERT_EQ(corner.color[2], 255);
    }
}

TEST_F(ModelTest, FiguresShareSkeletonAndClips)
{
    const Asset<Skeleton> skeleton = Assets::Load<Skeleton>("timber_1");
    const Asset<Clip> blow = Assets::Load<Clip>("chopWood");
    // Track i must belong to joint i, and parents must come before their children. The loop over
    // the rest pose below relies on the latter: it looks up the parent's matrix in the list it is
    // still filling.
    ASSERT_EQ(skeleton->joints.size(), blow->tracks.size());
    for (std::size_t i = 0; i < skeleton->joints.size(); ++i) {
        EXPECT_EQ(skeleton->joints[i].name, blow->tracks[i].node);
        EXPECT_LT(skeleton->joints[i].parent, int(i));
    }
    EXPECT_TRUE(blow->loops);
    EXPECT_THAT(blow->eventTimes, ElementsAre(FloatEq(0.46f)));
    EXPECT_EQ(skeleton->Below("R Arm").size(), 3u);

    // In the rest pose, each joint's transform and its inverse cancel out.
    std::vector<Mat4> places;
    for (const Skeleton::Joint& joint : skeleton->joints) {
        places.push_back(childMatrix(joint.parent < 0 ? Mat4(1) : places[std::size_t(joint.parent)], joint.rest));
        const Vec3 moved = places.back() * joint.inverseBind * Vec4(0.3f, 1, 0.2f, 1);
        EXPECT_LT(glm::distance(moved, Vec3(0.3f, 1, 0.2f)), 0.001f) << joint.name;
    }
}

TEST_F(ModelTest, PropClipsHaveEventsAndMoveOnlyTheirNodes)
{
    const Asset<Clip> stamp = Assets::Load<Clip>("Machine_Iron2/Clip");
    ASSERT_TRUE(stamp);
    EXPECT_FLOAT_EQ(stamp->seconds, 1);
    EXPECT_THAT(stamp->eventTimes, ElementsAre(0.5f));
    ASSERT_EQ(stamp->tracks.size(), 1u);
    EXPECT_EQ(stamp->tracks[0].node, "Hammer");
    EXPECT_NE(stamp->tracks[0].At(0.5f).position, stamp->tracks[0].At(0).position);
    EXPECT_FALSE(Assets::Load<Clip>("Machine_Iron2/Dance"));
}

TEST_F(ModelTest, PackedModelsRoundTripAndDamagedOnesAreRejected)
{
    const Model boat = ReadModel(Glb("Boat_Small"), "Boat_Small");
    ModelIndex index;
    index.models["boat_small"] = boat;
    index.clips = {{"walk", ReadClips(Glb("clips")).at("walk")}};
    const std::string listed = index.Write(), mesh = WriteMesh(*boat.mesh);
    const auto read = ModelIndex::Read(listed);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->models.at("boat_small").parts.at(0).count, boat.parts[0].count);
    EXPECT_EQ(read->clips.at("walk").tracks.size(), 21u);
    EXPECT_EQ(ReadMesh(mesh)->indices, boat.mesh->indices);

    // Covers an empty index, one that ends within its first bytes, one cut in half and one that
    // lacks just its last byte.
    for (const std::size_t length : {std::size_t(0), std::size_t(3), listed.size() / 2, listed.size() - 1})
        EXPECT_FALSE(ModelIndex::Read(listed.substr(0, length))) << length;
    EXPECT_FALSE(ReadMesh(mesh + "x"));
    std::string huge = mesh;
    // The first four bytes are a count, here set to 0x7fffffff with the lowest byte first.
    huge.replace(0, 4, "\xff\xff\xff\x7f");
    EXPECT_FALSE(ReadMesh(huge)) << "must reject a count that exceeds the file";
}

TEST_F(ModelTest, DamagedFilesThrowInsteadOfCrashing)
{
    const std::string glb = Glb("Chest_1");
    EXPECT_THROW(ReadModel("", "x"), std::exception);
    EXPECT_THROW(ReadModel(glb.substr(0, glb.size() / 2), "x"), std::exception);
    // Numbers in the JSON header that point outside the file.
    for (const char* key : {"\"bufferView\":", "\"count\":", "\"POSITION\":", "\"indices\":"}) {
        std::string damaged = glb;
        const std::size_t place = damaged.find(key);
        ASSERT_NE(place, std::string::npos) << key;
        // Replaces each digit by a 9, so 120 becomes 999 and the file keeps its length.
        for (std::size_t i = place + std::string_view(key).size(); std::isdigit(static_cast<unsigned char>(damaged[i]));
             ++i)
            damaged[i] = '9';
        // An exception is allowed but not required, since a small number such as 9 may still point
        // to something that exists.
        try {
            ReadModel(damaged, "x");
        } catch (const std::exception&) {}
    }
}

TEST_F(ModelTest, MissingAndBrokenPicturesShowPlaceholder)
{
    const Asset<Sprite> missing = Assets::Load<Sprite>("NoSuchIcon");
    ASSERT_TRUE(missing);
    EXPECT_EQ(missing->picture->width, Picture::Placeholder()->width);
    EXPECT_EQ(m_logLines, 1);
    EXPECT_FALSE(Picture::Read("no picture at all"));
    // The signature and header chunk of a PNG take 33 bytes, so this cut ends within the header.
    EXPECT_FALSE(Picture::Read(Pack::Read(Pack::Find("Icon_Coin", ".png"))->substr(0, 30)));

    const Asset<Sprite> pill = Assets::Load<Sprite>("ui_pill");
    EXPECT_GT(pill->border.x, 0);
    EXPECT_TRUE(pill->isTinted);
    EXPECT_EQ(pill->picture->width, int(pill->size.x * pill->pixelsPerUnit));
}

TEST_F(ModelTest, PictureCanBeSavedAndReadAgain)
{
    const Asset<Picture> coin = Assets::Load<Picture>("Icon_Coin");
    const std::shared_ptr<const Picture::Pixels> pixels = coin->ReadPixels();
    ASSERT_EQ(int(pixels->size()), coin->width * coin->height * 4);
    const std::string path = testing::TempDir() + "coin.png";
    ASSERT_TRUE(SavePng(path, coin->width, coin->height, *pixels));
    const std::unique_ptr<Picture> copy = Picture::Read(Files::Read(path).value_or(""));
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->pixels, *pixels);
    EXPECT_FALSE(SavePng(path, coin->width, coin->height + 1, *pixels))
        << "must reject a height that exceeds the pixels";
    // Overwrites the PNG under the same name. Reading gets only the bytes, so the format must be
    // recognised from them and not from the file's ending.
    ASSERT_TRUE(SaveJpeg(path, coin->width, coin->height, *pixels));
    const std::unique_ptr<Picture> jpeg = Picture::Read(Files::Read(path).value_or(""));
    ASSERT_TRUE(jpeg);
    // Four bytes per pixel: in a picture of 4 by 4, the middle pixel starts at (2 * 4 + 2) * 4 =
    // 40. Only its three colour bytes are compared, because JPEG has no alpha, and loosely,
    // because it is lossy.
    const std::size_t middle = std::size_t((coin->height / 2 * coin->width + coin->width / 2) * 4);
    for (std::size_t i = middle; i < middle + 3; ++i)
        EXPECT_NEAR(jpeg->pixels.at(i), pixels->at(i), 16);
}

TEST_F(ModelTest, MissingFigureIsLoggedOnceWithItsSkeleton)
{
    const Asset<Model> figure = Assets::Load<Model>("NoSuchFigure");
    EXPECT_FALSE(figure->parts.empty()) << "a box should replace the missing model";
    EXPECT_TRUE(Assets::Load<Skeleton>("NoSuchFigure"));
    EXPECT_EQ(m_logLines, 1);
    EXPECT_FALSE(Assets::Load<Skeleton>("Factory_Wood1")) << "this model has no skeleton";
    EXPECT_EQ(m_logLines, 2);
}

TEST_F(ModelTest, TextsStayVisibleWithoutTheirFont)
{
    // Counts the fully covered pixels of an A. The letter names the font that draws it, which may
    // be a fallback instead of the font that was asked.
    const auto covers = [](const Font& font) {
        const Font::Letter& letter = font.letter('A');
        EXPECT_GT(letter.advance, 0.3f);
        return std::ranges::count(letter.font->Draw(letter.glyph, 32).coverage, 255);
    };
    EXPECT_GT(covers(*Assets::Load<Font>("NoSuchFont")), 50) << "the fallback font should draw it";
    EXPECT_EQ(m_logLines, 1);
    // Takes the fallback font away as well, so that only the drawn frame is left.
    Pack::Clear();
    EXPECT_GT(covers(Font("no font at all")), 50) << "without any font, a frame should be drawn";
    EXPECT_EQ(m_logLines, 2) << "the fallback font is missing as well";
}
} // namespace engine
