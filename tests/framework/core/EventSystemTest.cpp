#include "framework/core/EventSystem.h"

#include <gmock/gmock.h>

#include "framework/core/ObjectPool.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

constexpr Event<std::string> TEXT{1}, OTHER_TEXT{2};
constexpr Event<int, std::string, std::optional<bool>> MESSAGE{3}; // receiver, text, whether it is urgent

// Mismatched arguments and listeners don't compile.
template <class... A>
concept CanBeSent = requires(const A&... values)
{
    Send(MESSAGE, values...);
};
static_assert(CanBeSent<int, const char*> && CanBeSent<int, std::string, bool>);
static_assert(!CanBeSent<int> && !CanBeSent<int, std::string, int> && !CanBeSent<double, std::string>);
static_assert(ListenerFor<void (*)(int, const std::string&), int, std::string> &&
              ListenerFor<void (*)(), int, std::string>);
static_assert(!ListenerFor<void (*)(long), int> && !ListenerFor<void (*)(bool), int> &&
              !ListenerFor<void (*)(std::string), int>);

// Records what it receives under its name.
class Receiver : public Object {
public:
    explicit Receiver(std::string name) : m_name(std::move(name)) {}
    void Receive(const std::string& text)
    {
        Write(m_name + ": " + text);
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
        for (Receiver* const receiver : {&first, &second, &third})
            Listen(TEXT, receiver, &Receiver::Receive);
    }
    static void Remove(Receiver& receiver) { StopListening(TEXT, &receiver, &Receiver::Receive); }

    Receiver first{"first"}, second{"second"}, third{"third"}, fourth{"fourth"};
};
} // namespace

TEST_F(EventSystemTest, ListenersMayChangeDuringDispatch)
{
    first.onReceive = [this] { Remove(first); };
    second.onReceive = [this] {
        Remove(third);
        Listen(TEXT, &fourth, &Receiver::Receive);
        Send(TEXT, "nested");
    };
    Send(TEXT, "hello");
    EXPECT_THAT(TakeEvents(), ElementsAre("first: hello", "second: hello", //
                                          "second: nested", "fourth: nested", "fourth: hello"));
    Send(TEXT, "more");
    EXPECT_THAT(TakeEvents(), ElementsAre("second: more", "fourth: more"));
    Listen(TEXT, &second, &Receiver::Receive);
    Send(TEXT, "once");
    EXPECT_THAT(TakeEvents(), ElementsAre("second: once", "fourth: once"))
        << "a listener that was added twice should be called once";
}

TEST_F(EventSystemTest, KeyedListenersAreCalledInRegistrationOrder)
{
    Listen(MESSAGE.For(1), &first, &Receiver::Receive);
    Listen(MESSAGE.For(2), &second, &Receiver::Receive);
    Listen(MESSAGE, &third, [](int receiver, const std::string&, std::optional<bool> isUrgent) {
        Write("third: " + std::string(isUrgent ? "urgent" : "message") + " for " + std::to_string(receiver));
    });
    Listen(MESSAGE.For(2), &fourth, &Receiver::Receive);
    Send(MESSAGE, 2, "hello");
    EXPECT_THAT(TakeEvents(), ElementsAre("second: hello", "third: message for 2", "fourth: hello"));
    StopListening(MESSAGE.For(2), &second, &Receiver::Receive);
    Send(MESSAGE, 2, "come", true);
    EXPECT_THAT(TakeEvents(), ElementsAre("third: urgent for 2", "fourth: come"));
    Listen(MESSAGE.For(2), &first, &Receiver::Receive); // the same listener for another receiver
    StopListening(MESSAGE.For(1), &first, &Receiver::Receive);
    Send(MESSAGE, 1, "gone");
    Send(MESSAGE, 2, "bye");
    EXPECT_THAT(TakeEvents(), ElementsAre("third: message for 1", "third: message for 2", "fourth: bye", "first: bye"));
}

TEST_F(EventSystemTest, ListenerFaultsReachSenderOnlyOnRequest)
{
    first.onReceive = [] { throw std::runtime_error("a fault"); };
    Send(TEXT, "hello");
    EXPECT_THAT(TakeEvents(), ElementsAre("first: hello", "second: hello", "third: hello"));
    Remove(second);
    EventSystem::S().Register(TEXT, ListenerOf(TEXT, &second, &Receiver::Receive));
    EventSystem::S().Register(TEXT, ListenerOf(TEXT, &fourth, &Receiver::Receive));
    second.onReceive = [] { throw std::runtime_error("another fault"); };
    EXPECT_THROW(Send(TEXT, "again"), std::runtime_error);
    EXPECT_THAT(TakeEvents(), ElementsAre("first: again", "third: again", "second: again"));
    Send(TEXT, "once more");
    EXPECT_EQ(TakeEvents().size(), 4u);
}

TEST_F(EventSystemTest, DestroyedListenersReceiveNothing)
{
    auto fifth = std::make_unique<Receiver>("fifth");
    Listen(OTHER_TEXT, fifth.get(), &Receiver::Receive);
    EventRegisterHelper helper;
    helper.Register(OTHER_TEXT, ListenerOf(OTHER_TEXT, &second, &Receiver::Receive));
    helper.Register(OTHER_TEXT, ListenerOf(OTHER_TEXT, &second, &Receiver::Receive));
    helper.Register(TEXT, ListenerOf(TEXT, &fourth, &Receiver::Receive));
    fifth->onReceive = [&] {
        fifth = nullptr;
        helper.UnRegisterAll();
    };
    Send(OTHER_TEXT, "hello");
    EXPECT_THAT(TakeEvents(), ElementsAre("fifth: hello"));
    EXPECT_TRUE(EventSystem::S().Send(OTHER_TEXT, {"again"}))
        << "should be true, since the event had a listener before";
    EXPECT_THAT(TakeEvents(), IsEmpty());
    EXPECT_FALSE(EventSystem::S().Send(7));
}

TEST_F(EventSystemTest, KeysWithoutListenersAreRemoved)
{
    constexpr int FIRST = 1000;
    for (int key = FIRST; key < FIRST + 200; ++key) {
        Receiver view("view");
        EventSystem::S().Register(key, ListenerOf(OTHER_TEXT, &view, &Receiver::Receive));
    }
    EXPECT_FALSE(EventSystem::S().Send(FIRST));
}

TEST_F(EventSystemTest, PooledBusIsClearedOnReturn)
{
    Pooled<EventSystem> bus = ObjectPool<EventSystem>::S().Allocate();
    EventSystem* const address = bus.get();
    const Ref<EventSystem> reference = *bus;
    bus->Register(OTHER_TEXT, ListenerOf(OTHER_TEXT, &first, &Receiver::Receive));
    bus->Register(OTHER_TEXT, ListenerOf(OTHER_TEXT, &second, &Receiver::Receive));
    first.onReceive = [&bus] { bus = nullptr; };
    bus->Send(OTHER_TEXT, {"private"});
    EXPECT_THAT(TakeEvents(), ElementsAre("first: private"));
    EXPECT_FALSE(reference);
    bus = ObjectPool<EventSystem>::S().Allocate();
    EXPECT_EQ(bus.get(), address);
    EXPECT_FALSE(bus->Send(OTHER_TEXT));
}
} // namespace game
