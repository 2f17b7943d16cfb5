#include "engine/loop/streams/stream.h"

#include "engine/loop/frame_loop.h"
#include "engine/loop/streams/combine.h"
#include "engine/loop/streams/first_value.h"
#include "engine/loop/streams/subject.h"
#include "engine/loop/streams/timers.h"

#include <limits>

using namespace Lib::Engine;

namespace
{

// Writes what a stream gives, "1 2 3|", with a bar for completion.
struct Heard
{
    std::string Text;

    template <class T>
    std::shared_ptr<Disposable> To(const Stream<T>& stream)
    {
        return stream.Subscribe([this](const T& value) { Add(value); }, [this] { Text += '|'; });
    }

    void Add(int value) { Text += std::to_string(value) + ' '; }
    void Add(const std::string& value) { Text += value + ' '; }
    void Add(Unit) { Text += '.'; }

    template <class... Parts>
    void Add(const std::tuple<Parts...>& value)
    {
        Text += '(';
        std::apply([&](const auto&... parts) { (Add(parts), ...); }, value);
        Text += ')';
    }

    template <class T>
    void Add(const std::vector<T>& values)
    {
        Text += '[';
        for (auto& value : values)
            Add(value);
        Text += ']';
    }

    std::string Take() { return std::exchange(Text, {}); }
};

}

TEST(Streams, Operators)
{
    using Source = Stream<int>;
    auto onSource = [](auto make) {
        return [make](Heard& heard, const Source& source) { return heard.To(make(source)); };
    };
    struct
    {
        const char* What;
        std::function<std::shared_ptr<Disposable>(Heard&, const Source&)> Listen;
        std::string Expected; // for 1 1 2 3 3 1 and completion
    } cases[] = {
        {"map", onSource([](Source s) { return s.Map([](int i) { return std::to_string(i * 2); }); }), "2 2 4 6 6 2 |"},
        {"filter", onSource([](Source s) { return s.Filter([](int i) { return i != 1; }); }), "2 3 3 |"},
        {"changed", onSource([](Source s) { return s.Changed(); }), "1 2 3 1 |"},
        {"distinct", onSource([](Source s) { return s.Distinct(); }), "1 2 3 |"},
        {"skip", onSource([](Source s) { return s.Skip(4); }), "3 1 |"},
        {"start with", onSource([](Source s) { return s.StartWith(9).Skip(5); }), "3 1 |"},
        {"first", onSource([](Source s) { return s.First(); }), "1 |"},
        {"first matching", onSource([](Source s) { return s.First([](int i) { return i > 1; }); }), "2 |"},
        {"gather", onSource([](Source s) { return s.Gather(4); }), "[1 1 2 3 ][3 1 ]|"},
        {"merge", onSource([](Source s) { return Merge(s.First(), s.Skip(5), Just(7)); }), "7 1 1 |"},
        {"combine", onSource([](Source s) { return CombineLatest(s.Skip(4), s.First(), Just(7)); }),
         "(3 1 7 )(1 1 7 )|"},
        {"combine a list", onSource([](Source s) { return CombineLatest(std::vector{s.Skip(4), Just(7)}); }),
         "[3 7 ][1 7 ]|"},
        {"shared", onSource([](Source s) { return s.Shared(); }), "1 1 2 3 3 1 |"},
    };
    for (auto& c : cases)
    {
        Heard heard;
        Subject<int> source;
        c.Listen(heard, source);
        for (int value : {1, 1, 2, 3, 3, 1})
            source.Push(value);
        source.Complete();
        EXPECT_EQ(heard.Text, c.Expected) << c.What;
    }
}

TEST(Streams, ADisposedSubscriptionHearsNothingMore)
{
    Subject<int> source;
    Heard a, b, c;
    std::shared_ptr<Disposable> first, last;
    first = source.Subscribe([&](int value) {
        a.Add(value);
        first->Dispose();
        last->Dispose();
        b.To(source);
    });
    last = c.To(source.Map([](int value) { return value; }));

    source.Push(1);
    EXPECT_EQ(a.Text + b.Text + c.Text, "1 ");
    source.Push(2);
    EXPECT_EQ(a.Text + b.Text + c.Text, "1 2 ");
}

TEST(Streams, AListenersErrorReachesThePusherAndSubscriptionsStay)
{
    Subject<int> source;
    Heard last;
    source.Subscribe([](int value) {
        if (value == 1)
            throw Error("listener");
    });
    last.To(source);
    EXPECT_THROW(source.Push(1), Error);
    source.Push(2);
    EXPECT_EQ(last.Text, "2 ");
}

TEST(Streams, SubjectsRememberWhatTheyShould)
{
    Subject<int> live;
    ReplaySubject<int> lastTwo(2), all;
    for (int value : {1, 2, 3})
    {
        live.Push(value);
        lastTwo.Push(value);
        all.Push(value);
    }
    Heard a, b, c;
    a.To(live);
    b.To(lastTwo);

    // a value pushed during the replay comes in its turn, once
    all.Subscribe([&](int value) {
        c.Add(value);
        if (value == 1)
            all.Push(4);
    });
    EXPECT_EQ(a.Take(), "");
    EXPECT_EQ(b.Take(), "2 3 ");
    EXPECT_EQ(c.Take(), "1 2 3 4 ");

    live.Complete();
    lastTwo.Complete();
    a.To(live);
    b.To(lastTwo);
    live.Push(5);
    EXPECT_EQ(a.Take(), "||");
    EXPECT_EQ(b.Take(), "|2 3 |");
}

TEST(Streams, ObservableValueNotifiesOfDifferentValues)
{
    ObservableValue<int> number(1);
    Heard heard;
    heard.To(number);
    number.SetValue(1);
    number.SetValue(2);
    number.SetAndNotify(2);
    EXPECT_EQ(heard.Take(), "1 2 2 ");

    int calls = 0;
    ObservableValue<float> notANumber(std::numeric_limits<float>::quiet_NaN());
    notANumber.Subscribe([&] { ++calls; });
    notANumber.SetValue(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(calls, 1);

    // listeners who have not heard the older value yet hear only the newer
    ObservableValue<int> limited;
    limited.Subscribe([&](int value) { limited.SetValue(std::min(value, 10)); });
    auto second = heard.To(limited);
    limited.SetValue(50);
    EXPECT_EQ(heard.Take(), "0 10 ");
    EXPECT_EQ(limited.Value(), 10);
    limited.Dispose();
}

TEST(Streams, ToValueFollowsItsSource)
{
    Subject<int> source;
    auto value = source.ToValue();
    auto initial = source.ToValue(5);
    Heard a, b;
    a.To(value);
    b.To(initial);
    source.Push(5);
    source.Push(6);
    EXPECT_EQ(a.Take(), "5 6 ");
    EXPECT_EQ(b.Take(), "5 6 ");

    CompositeDisposable owned;
    owned.Add(value);
    owned.Dispose();
    source.Push(7);
    EXPECT_EQ(value.Value(), 6);
    EXPECT_EQ(initial.Value(), 7);
    EXPECT_EQ(a.Take(), "|");
}

TEST(Streams, CombineLatestWaitsForLateSources)
{
    ObservableValue<int> early(1);
    Subject<std::string> late;
    std::string heard;
    CombineLatest(early, late).Subscribe([&](int number, const std::string& text) {
        heard += std::to_string(number) + text + ' ';
    });
    early.SetValue(2);
    EXPECT_EQ(heard, "");
    late.Push("a");
    early.SetValue(3);
    late.Push("b");
    EXPECT_EQ(heard, "2a 3a 3b ");
}

TEST(Streams, SharedKeepsOneSubscriptionToItsSource)
{
    int running = 0, made = 0;
    Subject<int> source;
    auto shared = source
                      .OnSubscribe([&] {
                          ++running;
                          ++made;
                      })
                      .OnDispose([&] { --running; })
                      .Shared();
    Heard a, b;
    auto first = a.To(shared);
    source.Push(1);
    auto second = b.To(shared);
    source.Push(2);
    EXPECT_EQ(a.Take(), "1 2 ");
    EXPECT_EQ(b.Take(), "1 2 ");
    EXPECT_EQ(running, 1);

    first->Dispose();
    EXPECT_EQ(running, 1);
    second->Dispose();
    EXPECT_EQ(running, 0);

    a.To(shared);
    EXPECT_EQ(a.Take(), "");
    EXPECT_EQ(made, 2);
    source.Complete();
    EXPECT_EQ(running, 0);
}

TEST(Streams, AHooksErrorRefusesTheSubscription)
{
    Subject<int> source;
    Heard heard;
    auto refused = source.OnSubscribe([] { throw InvalidOperationError("disposed"); });
    EXPECT_THROW(heard.To(Merge(source, refused)), InvalidOperationError);
    source.Push(1);
    EXPECT_EQ(heard.Text, "");
}

TEST(Streams, TimersSignalOncePerFrameWithoutCatchingUp)
{
    ResetLoop();
    RunFrame(0);
    Subject<int> source;
    Heard ticker, tickerNow, timer, over, throttled;
    ticker.To(Ticker(1));
    auto listening = tickerNow.To(TickerNow(1));
    timer.To(Timer(1.5));
    over.To(Timer(-1));
    throttled.To(source.ThrottleToFrame());

    auto frame = [&](double seconds) {
        source.Push(1);
        source.Push(2);
        RunFrame(seconds);
        return ticker.Take() + ',' + tickerNow.Take() + ',' + timer.Take() + ',' + over.Take() + ',' + throttled.Take();
    };
    EXPECT_EQ(frame(0.5), ",.,,.|,2 ");
    EXPECT_EQ(frame(0.5), ".,.,,,2 ");
    EXPECT_EQ(frame(0.5), ",,.|,,2 ");
    EXPECT_EQ(frame(60), ".,.,,,2 ");
    EXPECT_EQ(frame(0.5), ",,,,2 ");
    listening->Dispose();
    EXPECT_EQ(frame(0.5), ".,,,,2 ");
    ResetLoop();
}

TEST(Streams, ListenersAreReceiversOfAnyShape)
{
    struct Base
    {
        virtual ~Base() = default;
    };
    struct Derived : Base
    {
        int Number = 3;
    };
    struct Listener : Receiver
    {
        void OnSignal() { ++Sum; }
        void OnBoth(int a, int b) { Sum += a * b; }
        void OnObject(const std::shared_ptr<Derived>& object) { Sum += 100 * object->Number; }
        int Sum = 0;
    };
    auto listener = std::make_unique<Listener>();
    Subject<Unit> signals;
    Subject<std::shared_ptr<Base>> objects;
    ObservableValue<int> four(4), five(5);
    signals.Subscribe({listener.get(), &Listener::OnSignal});
    CombineLatest(four, five).Subscribe({listener.get(), &Listener::OnBoth});
    objects.OfClass<Derived>().Subscribe({listener.get(), &Listener::OnObject});

    signals.Push();
    objects.Push(std::make_shared<Base>());
    objects.Push(nullptr);
    objects.Push(std::make_shared<Derived>());
    EXPECT_EQ(listener->Sum, 1 + 20 + 300);

    listener.reset();
    signals.Push();
    four.SetValue(1);
}

TEST(Streams, RoutinesAwaitTheFirstValue)
{
    ResetLoop();
    std::string trace;
    Subject<int> source, ended;
    auto wait = [](Stream<int> stream, std::string& heard) -> Task<> {
        try
        {
            int value = co_await FirstValue(stream);
            heard += std::to_string(value);
        }
        catch (const CancelledError&)
        {
            heard += 'x';
        }
    };
    wait(source, trace).Forget();
    wait(ended, trace).Forget();
    wait(Just(5), trace).Forget();
    EXPECT_EQ(trace, "5");

    source.Push(1);
    source.Push(2);
    ended.Complete();
    EXPECT_EQ(trace, "5");
    RunFrame(0.1);
    EXPECT_EQ(trace, "51x");
    ResetLoop();
}
