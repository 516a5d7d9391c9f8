#include "framework/core/EventSystem.h"

#include <gmock/gmock.h>

#include "framework/core/ObjectPool.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

constexpr Event<std::string> RAIN{1}, SUN{2};
constexpr Event<int, std::string, std::optional<bool>> LETTER{3}; // house number, text, whether it is urgent

// Mismatched arguments and listeners don't compile.
template <class... A>
concept CanBeSent = requires(const A&... values)
{
    Send(LETTER, values...);
};
static_assert(CanBeSent<int, const char*> && CanBeSent<int, std::string, bool>);
static_assert(!CanBeSent<int> && !CanBeSent<int, std::string, int> && !CanBeSent<double, std::string>);
static_assert(ListenerFor<void (*)(int, const std::string&), int, std::string> &&
              ListenerFor<void (*)(), int, std::string>);
static_assert(!ListenerFor<void (*)(long), int> && !ListenerFor<void (*)(bool), int> &&
              !ListenerFor<void (*)(std::string), int>);

class Neighbour : public Object {
public:
    explicit Neighbour(std::string name) : m_name(std::move(name)) {}
    void Receive(const std::string& news)
    {
        Write(m_name + " hears " + news);
        if (const auto action = std::exchange(onReceive, nullptr))
            action();
    }
    std::function<void()> onReceive; // runs once
private:
    std::string m_name;
};

class EventSystemTest : public CoreTest {
protected:
    EventSystemTest()
    {
        for (Neighbour* neighbour : {&ann, &bob, &cid})
            Listen(RAIN, neighbour, &Neighbour::Receive);
    }
    static void Leave(Neighbour& who) { StopListening(RAIN, &who, &Neighbour::Receive); }

    Neighbour ann{"Ann"}, bob{"Bob"}, cid{"Cid"}, dot{"Dot"};
};
} // namespace

TEST_F(EventSystemTest, ListenersMayChangeDuringDispatch)
{
    ann.onReceive = [this] { Leave(ann); };
    bob.onReceive = [this] {
        Leave(cid);
        Listen(RAIN, &dot, &Neighbour::Receive);
        Send(RAIN, "an echo");
    };
    Send(RAIN, "rain");
    EXPECT_THAT(TakeEvents(), ElementsAre("Ann hears rain", "Bob hears rain", //
                                          "Bob hears an echo", "Dot hears an echo", "Dot hears rain"));
    Send(RAIN, "more");
    EXPECT_THAT(TakeEvents(), ElementsAre("Bob hears more", "Dot hears more"));
    Listen(RAIN, &bob, &Neighbour::Receive);
    Send(RAIN, "once");
    EXPECT_THAT(TakeEvents(), ElementsAre("Bob hears once", "Dot hears once"))
        << "a listener that was added twice should be called once";
}

TEST_F(EventSystemTest, KeyedListenersAreCalledInRegistrationOrder)
{
    Listen(LETTER.For(1), &ann, &Neighbour::Receive);
    Listen(LETTER.For(2), &bob, &Neighbour::Receive);
    Listen(LETTER, &cid, [](int house, const std::string&, std::optional<bool> isUrgent) {
        Write("Cid carries " + std::string(isUrgent ? "something urgent" : "a letter") + " to " +
              std::to_string(house));
    });
    Listen(LETTER.For(2), &dot, &Neighbour::Receive);
    Send(LETTER, 2, "hello");
    EXPECT_THAT(TakeEvents(), ElementsAre("Bob hears hello", "Cid carries a letter to 2", "Dot hears hello"));
    StopListening(LETTER.For(2), &bob, &Neighbour::Receive);
    Send(LETTER, 2, "come", true);
    EXPECT_THAT(TakeEvents(), ElementsAre("Cid carries something urgent to 2", "Dot hears come"));
    Listen(LETTER.For(2), &ann, &Neighbour::Receive); // a second house with the same listener
    StopListening(LETTER.For(1), &ann, &Neighbour::Receive);
    Send(LETTER, 1, "gone");
    Send(LETTER, 2, "bye");
    EXPECT_THAT(TakeEvents(), ElementsAre("Cid carries a letter to 1", "Cid carries a letter to 2", "Dot hears bye",
                                          "Ann hears bye"));
}

TEST_F(EventSystemTest, ListenerFaultsReachSenderOnlyOnRequest)
{
    ann.onReceive = [] { throw std::runtime_error("deaf"); };
    Send(RAIN, "rain");
    EXPECT_THAT(TakeEvents(), ElementsAre("Ann hears rain", "Bob hears rain", "Cid hears rain"));
    Leave(bob);
    EventSystem::S().Register(RAIN, ListenerOf(RAIN, &bob, &Neighbour::Receive));
    EventSystem::S().Register(RAIN, ListenerOf(RAIN, &dot, &Neighbour::Receive));
    bob.onReceive = [] { throw std::runtime_error("deaf, too"); };
    EXPECT_THROW(Send(RAIN, "hail"), std::runtime_error);
    EXPECT_THAT(TakeEvents(), ElementsAre("Ann hears hail", "Cid hears hail", "Bob hears hail"));
    Send(RAIN, "snow");
    EXPECT_EQ(TakeEvents().size(), 4u);
}

TEST_F(EventSystemTest, DestroyedListenersReceiveNothing)
{
    auto eve = std::make_unique<Neighbour>("Eve");
    Listen(SUN, eve.get(), &Neighbour::Receive);
    EventRegisterHelper book;
    book.Register(SUN, ListenerOf(SUN, &bob, &Neighbour::Receive));
    book.Register(SUN, ListenerOf(SUN, &bob, &Neighbour::Receive));
    book.Register(RAIN, ListenerOf(RAIN, &dot, &Neighbour::Receive));
    eve->onReceive = [&] {
        eve = nullptr;
        book.UnRegisterAll();
    };
    Send(SUN, "sun");
    EXPECT_THAT(TakeEvents(), ElementsAre("Eve hears sun"));
    EXPECT_TRUE(EventSystem::S().Send(SUN, {"again"})) << "should be true, since the event had a listener before";
    EXPECT_THAT(TakeEvents(), IsEmpty());
    EXPECT_FALSE(EventSystem::S().Send(7));
}

TEST_F(EventSystemTest, KeysWithoutListenersAreRemoved)
{
    constexpr int FIRST = 1000;
    for (int key = FIRST; key < FIRST + 200; ++key) {
        Neighbour view("a guest");
        EventSystem::S().Register(key, ListenerOf(SUN, &view, &Neighbour::Receive));
    }
    EXPECT_FALSE(EventSystem::S().Send(FIRST));
}

TEST_F(EventSystemTest, PooledBusIsClearedOnReturn)
{
    Pooled<EventSystem> bus = ObjectPool<EventSystem>::S().Allocate();
    EventSystem* const place = bus.get();
    const Ref<EventSystem> known = *bus;
    bus->Register(SUN, ListenerOf(SUN, &ann, &Neighbour::Receive));
    bus->Register(SUN, ListenerOf(SUN, &bob, &Neighbour::Receive));
    ann.onReceive = [&bus] { bus = nullptr; };
    bus->Send(SUN, {"private news"});
    EXPECT_THAT(TakeEvents(), ElementsAre("Ann hears private news"));
    EXPECT_FALSE(known);
    bus = ObjectPool<EventSystem>::S().Allocate();
    EXPECT_EQ(bus.get(), place);
    EXPECT_FALSE(bus->Send(SUN));
}
} // namespace game
