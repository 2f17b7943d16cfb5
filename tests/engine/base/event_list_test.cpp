/*
 * Checks delegates, the event lists that call them, and the disposables that end subscriptions.
 * Listeners append a letter to a shared trace, so one string shows who was called and in what
 * order. Much of it concerns lifetime: listeners, events and subscriptions may end in different
 * orders, even during a raise. A raise works on the listeners present when it began, while adding
 * and removing act on later raises.
 */
#include "engine/base/event_list.h"

#include "engine/base/disposable.h"
#include "engine/base/release_later.h"

#include <algorithm>
#include <atomic>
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
    // The copy shares the trace and the name, but it has an address of its own and so is another
    // target.
    Listener a(trace, 'a'), b(trace, 'b'), copyOfA(a);
    auto shared = std::make_shared<Listener>(trace, 's');
    auto lambda = [] {};
    Delegate<void()> ofLambda = lambda;

    // A bound object counts by its address, whether a raw or a smart pointer led to it. A lambda
    // has no such identity: each conversion makes a new target, and only copies of one delegate
    // are equal.
    struct
    {
        const char* What;
        Delegate<void()> Left, Right;
        bool Equal;
    } cases[] = {
        {"same object and function", {&a, &Listener::OnRaised}, {&a, &Listener::OnRaised}, true},
        {"through a smart pointer", {shared, &Listener::OnRaised}, {shared.get(), &Listener::OnRaised}, true},
        {"another function", {&a, &Listener::OnRaised}, {&a, &Listener::OnOther}, false},
        {"another object", {&a, &Listener::OnRaised}, {&b, &Listener::OnRaised}, false},
        {"a copy is another object", {&a, &Listener::OnRaised}, {&copyOfA, &Listener::OnRaised}, false},
        {"same free function", &Nothing, Nothing, true},
        {"another free function", &Nothing, &Nothing2, false},
        {"copies of a lambda's delegate", ofLambda, Delegate<void()>(ofLambda), true},
        {"the lambda taken twice", lambda, lambda, false},
        {"empty", {}, nullptr, true},
        {"empty and set", {}, &Nothing, false},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(c.Left == c.Right, c.Equal) << c.What;
        // Equal delegates must also have equal hashes, or the map would miss the key.
        std::unordered_map<Delegate<void()>, int> map{{c.Left, 1}};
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

    // The delegates notice the end of their Receiver. A call then does nothing and gives the
    // default of its return type, here 0, whereas calling a delegate that was never set throws.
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
            // The removed listener is still called in this raise and the added one is not yet,
            // which gives "aAc". The next raise reaches only the added one.
            Event.Remove({C, &Listener::OnRaised});
            Event.Add({D, &Listener::OnRaised});
            // Gives up the last ownership of this object while its method is running. Destruction
            // waits for DestroyReleased(), so the next line may still use Trace.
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
    // The object now owns itself, and the raw pointer had to be taken before the move. It would
    // never be freed if OnRaised() did not move Self out.
    raw->Self = std::move(a);

    event.Add({raw, &Meddler::OnRaised});
    event.Add({c.get(), &Listener::OnRaised});

    event.Raise();
    EXPECT_EQ(trace, "aAc");

    DestroyReleased();
    event.Raise();
    EXPECT_EQ(trace, "aAcd");
}

TEST(EventList, SourceListenerAndSubscriptionEndInAnyOrder)
{
    // Has to start in sorted order, or next_permutation() would not go through all six orders.
    std::string order = "els";
    do
    {
        std::string trace;
        auto event = std::make_unique<EventList<>>();
        auto listener = std::make_unique<Listener>(trace, 'a');
        auto subscription = event->Add({listener.get(), &Listener::OnRaised});
        event->Raise();

        for (char end : order)
        {
            if (end == 'e')
                event.reset();
            if (end == 'l')
                listener.reset();
            if (end == 's')
                subscription.Dispose();
            // Whichever of the three ends first, nobody is left to hear this, so the trace keeps
            // the single letter from before the loop.
            if (event)
                event->Raise();
        }
        // heard once more only where the event ends last
        EXPECT_EQ(trace, "a") << order;
    } while (std::next_permutation(order.begin(), order.end()));
}

TEST(EventList, ARaiseOutlivesTheEvent)
{
    std::string trace;
    auto event = std::make_unique<EventList<>>();
    Listener last(trace, 'b');
    event->Add([&] {
        trace += 'a';
        // Destroys the event, and with it its hold on this very lambda, in the middle of the
        // raise. The raise must keep its listeners alive by itself to get to the second one.
        event.reset();
    });
    event->Add({&last, &Listener::OnRaised});
    event->Raise();
    EXPECT_EQ(trace, "ab");
}

TEST(EventList, AFailingListenerEndsTheRaiseOnly)
{
    std::string trace;
    EventList<> event;
    Listener first(trace, 'a'), last(trace, 'c');
    bool fails = true;
    event.Add({&first, &Listener::OnRaised});
    event.Add([&] {
        if (fails)
            throw Error("listener");
        trace += 'b';
    });
    event.Add({&last, &Listener::OnRaised});

    // The first raise stops at the failing listener and adds only "a". The listeners stay
    // registered, so the second raise adds "abc".
    EXPECT_THROW(event.Raise(), Error);
    fails = false;
    event.Raise();
    EXPECT_EQ(trace, "aabc");
}

TEST(EventList, RemovesTheLatestEqualRegistration)
{
    std::string trace;
    EventList<> event;
    Listener a(trace, 'a'), b(trace, 'b');
    // The returned subscription may be dropped: that does not end the registration, only Dispose()
    // or Remove() does.
    event.Add({&a, &Listener::OnRaised});
    auto second = event.Add({&b, &Listener::OnRaised});
    event.Add({&a, &Listener::OnRaised});
    event.Add(nullptr);

    // The list is a, b, a. Taking the last equal entry leaves "ab", while taking the first would
    // leave "ba". The next call matches no entry and changes nothing.
    event.Remove({&a, &Listener::OnRaised});
    event.Remove({&a, &Listener::OnOther});
    event.Raise();
    EXPECT_EQ(trace, "ab");

    second.Dispose();
    event.Add({&b, &Listener::OnRaised});
    // A subscription stands for its own registration, not for equal ones. Disposing it again must
    // leave the newly added b in place.
    second.Dispose();
    event.Raise();
    EXPECT_EQ(trace, "abab");
}

TEST(EventList, OtherThreadsMayAddAndRemove)
{
    EventList<int> event;
    std::atomic<int> heard = 0;
    std::vector<std::jthread> threads;
    for (int t = 0; t < 3; ++t)
    {
        threads.emplace_back([&] {
            for (int i = 0; i < 1000; ++i)
                event.Add([&](int) { ++heard; }).Dispose();
        });
    }
    for (int i = 0; i < 1000; ++i)
        event.Raise(i);
    // Destroying a jthread joins it, so the count is read after the last removal. The event is
    // declared before the threads and therefore outlives them on every way out.
    threads.clear();
    EXPECT_EQ(event.Count(), 0);
}

TEST(CompositeDisposable, DisposesEachMemberOnceInOrder)
{
    std::string trace;
    CompositeDisposable all;
    auto member = [&](char name) { return std::make_shared<ActionDisposable>([&trace, name] { trace += name; }); };
    auto b = member('b');
    all.Add(member('a'));
    all.Add(b);
    // Disposed here directly, b does nothing when Clear() reaches it, so only a follows.
    b->Dispose();
    all.Clear();
    EXPECT_EQ(trace, "ba");

    all.Add(member('c'));
    all.Dispose();
    all.Dispose();
    // After Dispose(), in contrast to Clear(), the collection takes nothing in any more: a late
    // member is disposed at once.
    all.Add(member('d'));
    EXPECT_EQ(trace, "bacd");

    try
    {
        all.Add(std::shared_ptr<Disposable>());
        FAIL();
    }
    catch (const ArgumentNullError& error)
    {
        EXPECT_EQ(error.Parameter(), "item");
    }
}
