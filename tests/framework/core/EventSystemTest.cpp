#include "framework/core/EventSystem.h"

#include <gmock/gmock.h>

#include "framework/core/ObjectPool.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

enum class News { Rain, Sun };

class Neighbour : public Object {
public:
    explicit Neighbour(std::string name) : m_name(std::move(name)) {}
    void Hear(const Args& args)
    {
        Write(m_name + " hears " + args.Text(0));
        if (const auto deed = std::exchange(onHear, nullptr))
            deed();
    }
    std::function<void()> onHear; // once
private:
    std::string m_name;
};

class EventSystemTest : public CoreTest {
protected:
    EventSystemTest()
    {
        for (Neighbour* neighbour : {&ann, &bob, &cid})
            Listen(News::Rain, neighbour, &Neighbour::Hear);
    }
    static void Leave(Neighbour& who) { EventSystem::S().UnRegister(News::Rain, {&who, &Neighbour::Hear}); }

    Neighbour ann{"Ann"}, bob{"Bob"}, cid{"Cid"}, dot{"Dot"};
};
} // namespace

TEST_F(EventSystemTest, ListenersComeAndGoInTheMiddleOfTheNews)
{
    ann.onHear = [this] { Leave(ann); };
    bob.onHear = [this] {
        Leave(cid);
        Listen(News::Rain, &dot, &Neighbour::Hear);
        Send(News::Rain, "an echo");
    };
    Send(News::Rain, "rain");
    EXPECT_THAT(Diary(), ElementsAre("Ann hears rain", "Bob hears rain", //
                                     "Bob hears an echo", "Dot hears an echo", "Dot hears rain"));
    Send(News::Rain, "more");
    EXPECT_THAT(Diary(), ElementsAre("Bob hears more", "Dot hears more"));
    Listen(News::Rain, &bob, &Neighbour::Hear);
    Send(News::Rain, "once");
    EXPECT_THAT(Diary(), ElementsAre("Bob hears once", "Dot hears once")) << "nobody hears anything twice";
}

TEST_F(EventSystemTest, AFaultStaysWithItsListenerUnlessTheSenderWantsToKnow)
{
    ann.onHear = [] { throw std::runtime_error("deaf"); };
    Send(News::Rain, "rain");
    EXPECT_THAT(Diary(), ElementsAre("Ann hears rain", "Bob hears rain", "Cid hears rain"));
    Leave(bob);
    EventSystem::S().Register(News::Rain, {&bob, &Neighbour::Hear});
    EventSystem::S().Register(News::Rain, {&dot, &Neighbour::Hear});
    bob.onHear = [] { throw std::runtime_error("deaf, too"); };
    EXPECT_THROW(Send(News::Rain, "hail"), std::runtime_error);
    EXPECT_THAT(Diary(), ElementsAre("Ann hears hail", "Cid hears hail", "Bob hears hail"));
    Send(News::Rain, "snow");
    EXPECT_EQ(Diary().size(), 4u);
}

TEST_F(EventSystemTest, NobodyHearsAnythingAfterHisEnd)
{
    auto eve = std::make_unique<Neighbour>("Eve");
    Listen(News::Sun, eve.get(), &Neighbour::Hear);
    EventRegisterHelper book;
    book.Register(News::Sun, {&bob, &Neighbour::Hear});
    book.Register(News::Sun, {&bob, &Neighbour::Hear});
    book.Register(News::Rain, {&dot, &Neighbour::Hear});
    eve->onHear = [&] {
        eve = nullptr;
        book.UnRegisterAll();
    };
    Send(News::Sun, "sun");
    EXPECT_THAT(Diary(), ElementsAre("Eve hears sun"));
    EXPECT_TRUE(EventSystem::S().Send(News::Sun, {"again"})) << "somebody listened once";
    EXPECT_THAT(Diary(), IsEmpty());
    EXPECT_FALSE(EventSystem::S().Send(7));
}

TEST_F(EventSystemTest, KeysOfThoseWhoHaveGoneDontPileUp)
{
    constexpr int FIRST = 1000;
    for (int key = FIRST; key < FIRST + 200; ++key) {
        Neighbour view("a guest");
        EventSystem::S().Register(key, {&view, &Neighbour::Hear});
    }
    EXPECT_FALSE(EventSystem::S().Send(FIRST));
}

TEST_F(EventSystemTest, APrivateBusForgetsEverybodyWhenItIsGivenBack)
{
    Pooled<EventSystem> bus = ObjectPool<EventSystem>::S().Allocate();
    EventSystem* const place = bus.get();
    const Ref<EventSystem> known = *bus;
    bus->Register(News::Sun, {&ann, &Neighbour::Hear});
    bus->Register(News::Sun, {&bob, &Neighbour::Hear});
    ann.onHear = [&bus] { bus = nullptr; };
    bus->Send(News::Sun, {"private news"});
    EXPECT_THAT(Diary(), ElementsAre("Ann hears private news"));
    EXPECT_FALSE(known);
    bus = ObjectPool<EventSystem>::S().Allocate();
    EXPECT_EQ(bus.get(), place);
    EXPECT_FALSE(bus->Send(News::Sun));
}
} // namespace game
