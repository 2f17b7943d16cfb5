#include "engine/base/event_list.h"

#include "engine/base/disposable.h"
#include "engine/base/release_later.h"

#include <thread>
#include <unordered_map>

using namespace Lib::Engine;

namespace
{

// writes the name of each call
struct Listener : Receiver
{
    explicit Listener(std::string& trace, char name) : Trace(trace), Name(name) {}

    void OnRaised() { Trace += Name; }
    void OnOther() { Trace += '!'; }
    int Answer() const { return 42; }

    std::string& Trace;
    char Name;
};

void Nothing() {}
void Nothing2() {}

}

TEST(Delegate, ComparesByWhatItCalls)
{
    std::string trace;
    Listener a(trace, 'a'), b(trace, 'b'), copyOfA(a);
    auto shared = std::make_shared<Listener>(trace, 's');
    auto lambda = [] {};
    Delegate<void()> ofLambda = lambda;

    struct { const char* What; Delegate<void()> Left, Right; bool Equal; } cases[] = {
        { "same object and function", { &a, &Listener::OnRaised }, { &a, &Listener::OnRaised }, true },
        { "through a smart pointer", { shared, &Listener::OnRaised }, { shared.get(), &Listener::OnRaised }, true },
        { "another function", { &a, &Listener::OnRaised }, { &a, &Listener::OnOther }, false },
        { "another object", { &a, &Listener::OnRaised }, { &b, &Listener::OnRaised }, false },
        { "a copy is another object", { &a, &Listener::OnRaised }, { &copyOfA, &Listener::OnRaised }, false },
        { "same free function", &Nothing, Nothing, true },
        { "another free function", &Nothing, &Nothing2, false },
        { "copies of a lambda's delegate", ofLambda, Delegate<void()>(ofLambda), true },
        { "the lambda taken twice", lambda, lambda, false },
        { "empty", {}, nullptr, true },
        { "empty and set", {}, &Nothing, false },
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(c.Left == c.Right, c.Equal) << c.What;
        std::unordered_map<Delegate<void()>, int> map { { c.Left, 1 } };
        EXPECT_EQ(map.contains(c.Right), c.Equal) << c.What;
    }
}

TEST(Delegate, OfAnObjectThatIsGoneDoesNothing)
{
    std::string trace;
    auto listener = std::make_unique<Listener>(trace, 'a');
    Delegate<void()> call(listener.get(), &Listener::OnRaised);
    Delegate<int()> answer(listener.get(), &Listener::Answer);
    EXPECT_EQ(answer(), 42);

    listener.reset();
    call();
    EXPECT_EQ(answer(), 0);
    EXPECT_EQ(trace, "");
    EXPECT_THROW(Delegate<void()>()(), NullReferenceError);
}

TEST(EventList, CallsThoseWhoListenedWhenTheRaiseBegan)
{
    std::string trace;
    EventList<> event;
    auto c = std::make_unique<Listener>(trace, 'c');
    auto d = std::make_unique<Listener>(trace, 'd');

    // removes the listener behind it, adds another and gives itself up
    struct Meddler : Receiver
    {
        void OnRaised()
        {
            Trace += 'a';
            Event.Remove({ C, &Listener::OnRaised });
            Event.Add({ D, &Listener::OnRaised });
            ReleaseLater(std::move(Self));
            Trace += 'A';
        }
        std::string& Trace;
        EventList<>& Event;
        Listener *C, *D;
        std::unique_ptr<Meddler> Self;

        Meddler(std::string& t, EventList<>& e, Listener* c, Listener* d) : Trace(t), Event(e), C(c), D(d) {}
    };
    auto a = std::make_unique<Meddler>(trace, event, c.get(), d.get());
    auto* raw = a.get();
    raw->Self = std::move(a);

    event.Add({ raw, &Meddler::OnRaised });
    event.Add({ c.get(), &Listener::OnRaised });

    event.Raise();
    EXPECT_EQ(trace, "aAc");

    DestroyReleased();
    event.Raise();
    EXPECT_EQ(trace, "aAcd");
}

TEST(EventList, SourceListenerAndSubscriptionEndInAnyOrder)
{
    std::string orders = "elsx"; // event, listener, subscription disposed, subscription dropped
    do
    {
        std::string trace;
        auto event = std::make_unique<EventList<>>();
        auto listener = std::make_unique<Listener>(trace, 'a');
        auto subscription = std::make_unique<Subscription>(event->Add({ listener.get(), &Listener::OnRaised }));

        bool heard = true;
        for (char end : orders)
        {
            if (end == 'e')
                event.reset();
            if (end == 'l')
                listener.reset();
            if (end == 's' && subscription)
                subscription->Dispose();
            if (end == 'x')
                subscription.reset();
            heard = heard && event && listener && !(end == 's');
            if (event)
            {
                trace.clear();
                event->Raise();
                if (!listener)
                    EXPECT_EQ(trace, "") << orders;
            }
        }
    } while (std::next_permutation(orders.begin(), orders.end()));
}
