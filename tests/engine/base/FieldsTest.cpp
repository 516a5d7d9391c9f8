#include "engine/base/Fields.h"

#include <gtest/gtest.h>

#include "engine/base/Classes.h"
#include "engine/base/Json.h"
#include "engine/base/JsonErrors.h"

namespace engine {
namespace {
enum class Fruit { None, Apple, Pear = 7 };

struct Crate {
    int count = 0;
    Fruit fruit{};
    RECORD(Crate, count, fruit)
};

struct Shelf : Object {
    std::string label;
    std::int64_t coins = 0;
    float width = 1;
    Vec3 place{0};
    std::vector<Crate> crates;
    std::map<int, Crate> byPlace;
    std::optional<Crate> reserve;
    DateTime opened;
    bool signed_ = false;
    static constexpr std::pair<std::string_view, std::string_view> ALIASES[] = {{"gold", "coins"}};
    RECORD(Shelf, label, coins, width, place, crates, byPlace, reserve, opened, signed_)
};

struct WideShelf : Shelf {
    using Inherits = Shelf;
    int doors = 2;
    RECORD(WideShelf, doors)
};
} // namespace

TEST(Fields, RecordRoundTripsThroughJson)
{
    WideShelf shelf;
    shelf.label = "a \"b\"\n\x01 ü";
    shelf.coins = 9'007'199'254'740'993;
    shelf.width = 0.1f;
    shelf.place = {1.5f, -2, 1e-7f};
    shelf.crates = {{3, Fruit::Pear}, {}};
    shelf.byPlace[-4] = {1, Fruit::Apple};
    shelf.reserve = Crate{9, Fruit::None};
    shelf.opened = DateTime::Of(2026, 12, 23, 5, 53, 10);
    shelf.signed_ = true;
    shelf.doors = 5;

    WideShelf back;
    const std::string text = WriteJson(shelf);
    ASSERT_TRUE(ReadJson(text, back));
    EXPECT_EQ(WriteJson(back), text);
    EXPECT_EQ(back.coins, shelf.coins);
    EXPECT_EQ(back.crates[0].fruit, Fruit::Pear);
    EXPECT_EQ(back.label, shelf.label);
    EXPECT_EQ(back.doors, 5);
    EXPECT_NE(text.find("\"signed\":true"), std::string::npos);
}

TEST(Fields, InvalidOrMissingValuesKeepTheirDefaults)
{
    Shelf shelf;
    ASSERT_TRUE(
        ReadJson(R"({"label":7,"gold":12,"width":null,"weight":3,"crates":[{"count":"x"},null,{"fruit":"Apple"}],
                            "byPlace":{"one":{"count":1},"2":{"count":2}},"place":[1,2]})",
                 shelf));
    EXPECT_EQ(shelf.label, "");
    EXPECT_EQ(shelf.coins, 12);
    EXPECT_EQ(shelf.width, 1);
    ASSERT_EQ(shelf.crates.size(), 3u);
    EXPECT_EQ(shelf.crates[2].fruit, Fruit::Apple);
    EXPECT_EQ(shelf.byPlace.size(), 1u);
    EXPECT_EQ(shelf.place, Vec3(0));
    for (const char* broken : {"[1, 2", "[1, 2]", "{\"place\": 1e999}", ""})
        EXPECT_FALSE(ReadJson(broken, shelf)) << broken;
}

namespace {
struct Tool : Object {
    virtual int power() const = 0;
};
struct Axe : Tool {
    explicit Axe(int power = 1) : m_power(power) {}
    int power() const override { return m_power; }
    int m_power;
};
} // namespace

TEST(Fields, FindsDuplicateKeysInOneObject)
{
    EXPECT_EQ(duplicateJsonName(R"({ "a": { "b": 1 }, "c": [{ "b": 1 }, { "b": 2, "b": 3 }] })"), "b");
    EXPECT_EQ(duplicateJsonName(R"({ "a": { "a": 1 }, "b": [{ "a": 1 }, { "a": 2 }] })"), "");
}

TEST(Classes, CreatesObjectsByNameWithRegisteredArguments)
{
    Classes<Tool>::Add<Axe>();
    Classes<Tool>::AddAs<Axe>("GoldenAxe", 9);
    EXPECT_EQ(Classes<Tool>::Create("Axe")->power(), 1);
    EXPECT_EQ(Classes<Tool>::Create("Some.Where.GoldenAxe")->power(), 9);
    EXPECT_EQ(Classes<Tool>::Create("Spoon"), nullptr);
    EXPECT_EQ(ClassName(*Classes<Tool>::Create("Axe")), "Axe");
    EXPECT_EQ(ClassName<Axe>(), "Axe");
}

TEST(EnumNames, ConvertsEnumsToNamesAndBack)
{
    EXPECT_EQ(EnumName(Fruit::Pear), "Pear");
    EXPECT_EQ(EnumName(static_cast<Fruit>(3)), "");
    EXPECT_EQ(EnumValue<Fruit>("Apple"), Fruit::Apple);
    EXPECT_EQ(EnumValue<Fruit>("7"), Fruit::Pear);
    EXPECT_EQ(EnumValue<Fruit>("Plum"), std::nullopt);
}
} // namespace engine
