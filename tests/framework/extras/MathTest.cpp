#include <gmock/gmock.h>

#include "framework/extras/core/BezierUtils.h"
#include "framework/extras/core/BigInteger.h"
#include "framework/extras/core/MathHelper.h"
#include "framework/extras/core/PositionTrigger.h"
#include "framework/extras/core/VectorEngine.h"

namespace game {
TEST(BigInteger, ArithmeticIsExact)
{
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
    EXPECT_EQ(BigInteger(-255).ToString(16), "ff");
    EXPECT_THROW(BigInteger("12a"), std::invalid_argument);
    EXPECT_THROW(large / 0, std::domain_error);
    EXPECT_THROW(large.ToInt64(), std::overflow_error);
}

TEST(BigInteger, BitOperationsUseTwosComplement)
{
    const std::int64_t numbers[] = {0, 1, -1, 0x1234567890, -0x1234567890, -(1LL << 32), (1LL << 40) - 1, -7};
    for (const std::int64_t a : numbers) {
        for (const std::int64_t b : numbers) {
            EXPECT_EQ((BigInteger(a) & b).ToInt64(), a & b) << a << " and " << b;
            EXPECT_EQ((BigInteger(a) | b).ToInt64(), a | b) << a << " or " << b;
            EXPECT_EQ((BigInteger(a) ^ b).ToInt64(), a ^ b) << a << " xor " << b;
        }
        EXPECT_EQ((~BigInteger(a)).ToInt64(), ~a);
        EXPECT_EQ((BigInteger(a) >> 5).ToInt64(), a >> 5) << a;
        EXPECT_EQ(BigInteger(a) << 70 >> 70, BigInteger(a));
    }
    EXPECT_EQ(BigInteger("4294967296").ToHexString(), "100000000");
    EXPECT_EQ(BigInteger::FromBytes({"\1\0\0\0\xFF", 5}).ToString(), "4294967551");
    EXPECT_EQ(BigInteger(-1).ToHexString(), "FFFFFFFFFFFFFFFF");
    EXPECT_EQ(BigInteger(-7).To<short>(), -7);
    EXPECT_EQ(BigInteger(~std::uint64_t(0)).To<std::uint64_t>(), ~std::uint64_t(0));
    EXPECT_THROW(BigInteger(-7).To<unsigned>(), std::overflow_error);
}

TEST(MathHelper, IntegerVectorsNeverFail)
{
    const Vector2Int vector{{7, -7}};
    EXPECT_EQ(vector / 2, (Vector2Int{{3, -3}}));
    EXPECT_EQ(vector / 0, Vector2Int::zero());
    EXPECT_EQ(2 * vector - vector, vector);
    EXPECT_EQ(vector[5], 0);
}

TEST(MathHelper, ConvertsAnglesPositionsAndColours)
{
    for (const auto& [angle, direction] : {std::pair(30.0f, 4), {30.5f, 5}, {-45.0f, 4}, {-45.5f, 7}, {180.0f, 3}})
        EXPECT_EQ(MathHelper::Angle2AnimDir(angle), direction) << angle;
    EXPECT_NEAR(glm::distance(MathHelper::RotatePosAroundPos({3, 7, 2}, {2, 0, 2}, 90), Vec3(2, 7, 3)), 0, 1e-5f);
    EXPECT_EQ(ColorGradientHelper::CalcualteColor({Color(0), Color(1), Color(3)}, 0.75f), Color(2));
}

TEST(FormulaCaculator, CalculatesKnownFormulas)
{
    EXPECT_EQ(FormulaCaculator::CalcFormulaVal(7, 4, {100, 10, 4}).ToString(), "142");
    EXPECT_EQ(FormulaCaculator::CalcFormulaVal(4, 2, {1, 2}).ToString(), "163");
    EXPECT_EQ(FormulaCaculator::CalcFormulaVal(2, 3, {1, 2, 3}).ToString(), "16");
}

TEST(BezierUtils, CalculatesPointsOnCurve)
{
    const Vec3 a(0), b(0, 4, 0), c(4, 4, 0), d(4, 0, 0);
    EXPECT_EQ(BezierUtils::Calculate2OrderPoint(0.5f, a, b, c), Vec3(1, 3, 0));
    EXPECT_EQ(BezierUtils::Calculate3OrderPoint(0.5f, a, b, c, d), Vec3(2, 3, 0));
    EXPECT_THAT(BezierUtils::Get2OrderPoints(2, a, b, c), testing::ElementsAre(Vec3(1, 3, 0), c));
    EXPECT_NEAR(glm::distance(GetCirlePosByRadius({1, 2, 3}, 90, 2), Vec3(1, 2, 5)), 0, 0.01f);
}

TEST(BezierUtils, DistributesPointsOverSphere)
{
    const std::vector<Vec3> points = CalualteSphere(100, 5);
    Vec3 sum(0);
    float nearest = 5;
    for (std::size_t i = 0; i < points.size(); ++i) {
        EXPECT_NEAR(glm::length(points[i]), 5, 1e-4f);
        sum += points[i];
        for (std::size_t j = 0; j < i; ++j)
            nearest = std::min(nearest, glm::distance(points[i], points[j]));
    }
    EXPECT_LT(glm::length(sum / 100.0f), 0.1f) << "the points should be evenly distributed";
    EXPECT_GT(nearest, 1) << "the points should keep their distance";
}

TEST(PositionTrigger, FiresForEachPassedPosition)
{
    float x = 9, step = 5;
    int count = 0;
    PositionTrigger trigger;
    trigger.Init(
        {10, 0, 0}, [&x] { return Vec3(x, 0, 0); }, [&] { return ++count, step; }, PositionTrigger::DirMode::X);
    trigger.Update();
    EXPECT_EQ(count, 0);
    x = 21;
    trigger.Update();
    EXPECT_EQ(count, 3);
    EXPECT_TRUE(trigger.IsPassTrigger({25, 0, 0}) && !trigger.IsPassTrigger({24, 0, 0}));
    x = 30, step = 0; // a step of 0 would loop forever
    trigger.Update();
    EXPECT_EQ(count, 4);
}

TEST(VectorEngine, FindsTheNearest)
{
    VectorEngine engine(3);
    EXPECT_EQ(engine.Query({0, 0, 0}), nullptr);
    engine.AddSourceData({{0, 1, 0}, "y"});
    engine.AddSourceData({{1, 0, 0}, "x"});
    const VectorData* const nearest = engine.Query({0.9f, 0, 0});
    EXPECT_EQ(nearest->name, "x");
    EXPECT_NEAR(nearest->m_VectorScore, 0.01f, 1e-5f);
    engine.SetDiamensionWeight({0, 1, 1});
    EXPECT_EQ(engine.Query({9, 1, 0})->name, "y");
    engine.AddSourceData({{0, 5, 0}, "far, but preferred", 0, [](float score) { return score / 100; }});
    EXPECT_EQ(engine.Query({0, 2, 0})->name, "far, but preferred");
    for (const auto& [target, score] : {std::pair(1.1f, 200.0f), {0.5f, 0.0f}, {3.0f, 100.0f}})
        EXPECT_NEAR(VectorEngine::CalculateSingleAxis(target, 1), score, 0.01f);
}
} // namespace game
