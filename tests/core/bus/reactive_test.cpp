#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/values.h"
#include "tests/core/core_types.h"
#include "tests/support/recorded_log.h"

#include <limits>

using namespace Lib;
using namespace Lib::Basis;

TEST(ReactiveProperty, NotifiesByTheWayOfWriting)
{
    IntReactiveProperty property(5);
    std::string heard;
    IntReactiveProperty::Listener listener = [&](int value) { heard += std::to_string(value); };
    property.Subscribe(listener);

    property.SetValue(5);
    EXPECT_EQ(heard, "5") << "also of an equal value";
    property.SetToggleValue(5);
    property.SetSilentValue(6);
    EXPECT_EQ(heard, "5");
    property.SetToggleValue(7);
    property.Fire();
    EXPECT_EQ(heard, "577");

    property.SubscribeAndFire(listener);
    EXPECT_EQ(heard, "5777") << "only the new one";
    property.SetValue(8);
    property.Unsubscribe(listener);
    property.SetValue(9);
    EXPECT_EQ(heard, "5777889");
    EXPECT_EQ(property + 1, 10);
}

template <class T>
static bool Toggles(T from, T to)
{
    ReactiveProperty<T> property(from);
    bool hasNotified = false;
    property.Subscribe([&](const T&) { hasNotified = true; });
    property.SetToggleValue(to);
    return hasNotified;
}

TEST(ReactiveProperty, TogglesByEquality)
{
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    EXPECT_FALSE(Toggles(nan, nan));
    EXPECT_FALSE(Toggles(0.0f, -0.0f));
    EXPECT_TRUE(Toggles(nan, 1.0f));
    EXPECT_FALSE(Toggles<std::string>("a", "a"));

    using List = std::shared_ptr<std::vector<int>>;
    auto list = std::make_shared<std::vector<int>>(3);
    EXPECT_FALSE(Toggles<List>(list, list));
    EXPECT_TRUE(Toggles<List>(list, std::make_shared<std::vector<int>>(*list)));
}

TEST(DerivedReactiveProperty, ConvertsEachTime)
{
    auto source = std::make_unique<IntReactiveProperty>(3);
    int conversions = 0;
    auto doubled = Derive(*source, [&](int value) {
        ++conversions;
        return value * 2;
    });
    EXPECT_EQ(doubled->Value(), 6);

    std::string heard;
    IReadOnlyReactiveProperty<int>::Listener listener = [&](int value) { heard += std::to_string(value) + " "; };
    doubled->Subscribe(listener);
    doubled->Subscribe([](int) {});
    EXPECT_THROW(doubled->Subscribe(listener), Engine::Error);
    source->SetValue(4);
    source->SetValue(4);
    EXPECT_EQ(heard, "8 8 ");
    EXPECT_EQ(conversions, 5);

    doubled->Unsubscribe(listener);
    doubled->SubscribeAndFire(listener);
    EXPECT_EQ(heard, "8 8 8 ");

    source.reset();
    EXPECT_THROW(doubled->Value(), Engine::NullReferenceError);
    doubled->Unsubscribe(listener);
}

namespace
{

struct Settings
{
    ReactiveProperty<float> Volume{0.5f};
    StringReactiveProperty Name;

    static void Describe(Engine::TypeBuilder<Settings>& type);
};

void Settings::Describe(Engine::TypeBuilder<Settings>& type) { type.Define({FIELD(Volume), FIELD(Name)}); }

}

TEST(ReactiveProperty, IsStoredAsItsValue)
{
    AddCoreTypes();
    Engine::Types().Add<Settings>();
    Engine::Types().Seal();
    Settings settings, copy;
    settings.Name.SetValue("Ann");
    Engine::CopyValue(&copy, &settings, *Engine::TypePointer<Settings>);
    EXPECT_EQ(copy.Name.Value(), "Ann");
    EXPECT_EQ(copy.Volume.Value(), 0.5f);
}

TEST(ReactiveCollection, TellsEveryChange)
{
    ReactiveCollection<int> list({7, 8, 9});
    std::string heard;
    list.AddEvent.Add([&](auto& e) { heard += Engine::Format("add {0}:{1} ", e.Index, e.Value); });
    list.RemoveEvent.Add([&](auto& e) { heard += Engine::Format("remove {0}:{1} ", e.Index, e.Value); });
    list.ReplaceEvent.Add([&](auto& e) { heard += Engine::Format("{0}:{1}->{2} ", e.Index, e.OldValue, e.NewValue); });
    list.AddRangeEvent.Add([&](auto& e) { heard += Engine::Format("range {0}:{1} ", e.Index, e.Value.size()); });
    list.ClearItemsEvent.Add([&] { heard += "clear "; });
    list.CountChangedEvent.Add([&](int count) { heard += Engine::Format("#{0} ", count); });

    struct
    {
        std::function<void()> Change;
        std::string Heard;
    } cases[] = {
        {[&] { list.Insert(0, 6); }, "add 0:6 #4 "},
        {[&] { list.AddRange(std::vector{1, 2}); }, "add 4:1 #5 add 5:2 #6 range 4:2 "},
        {[&] { list.AddRange(std::vector<int>()); }, "range 6:0 "},
        {[&] { list.RemoveAt(1); }, "remove 1:7 #5 "},
        {[&] { list.Remove(77); }, ""},
        {[&] { list.Set(2, 9); }, "2:9->9 "},
        {[&] { EXPECT_THROW(list.Insert(6, 0), Engine::OutOfRangeError); }, ""},
        {[&] { EXPECT_THROW(list.RemoveAt(5), Engine::OutOfRangeError); }, ""},
        {[&] { EXPECT_THROW(list[-1], Engine::OutOfRangeError); }, ""},
        {[&] { list.Clear(); }, "clear #0 "},
        {[&] { list.Clear(); }, ""},
    };
    for (auto& c : cases)
    {
        heard.clear();
        c.Change();
        EXPECT_EQ(heard, c.Heard);
    }
}

TEST(Unsubscriber, EndsActionsThenDisposables)
{
    std::string ended;
    auto action = [&](std::string name) { return [&ended, name] { ended += name + " "; }; };
    auto disposable = [&](std::string name) { return std::make_shared<Engine::ActionDisposable>(action(name)); };

    Unsubscriber unsubscriber;
    unsubscriber.Add(disposable("D1"));
    unsubscriber.Add(action("A"));
    unsubscriber.Add([&] {
        ended += "B ";
        unsubscriber.Add(action("late"));
        unsubscriber.Add(disposable("D2"));
        unsubscriber.UnsubscribeAll();
    });
    unsubscriber.Add(action("C"));
    EXPECT_THROW(unsubscriber.Add(std::shared_ptr<Engine::Disposable>()), Engine::ArgumentNullError);
    unsubscriber.UnsubscribeAll();
    unsubscriber.UnsubscribeAll();
    EXPECT_EQ(ended, "A B C late D1 D2 ");
}

TEST(Unsubscriber, ForgetsNothingAfterAnError)
{
    RecordedLog log;
    std::string ended;
    {
        Unsubscriber unsubscriber;
        unsubscriber.Add([&] { ended += "A "; });
        unsubscriber.Add([] { throw Engine::Error("no"); });
        unsubscriber.Add([&] { ended += "C "; });
        unsubscriber.Add(std::make_shared<Engine::ActionDisposable>([&] { ended += "D "; }));
        EXPECT_THROW(unsubscriber.UnsubscribeAll(), Engine::Error);
        EXPECT_EQ(ended, "A ");
    }
    EXPECT_EQ(ended, "A A C D ") << "the end of the owner releases what is left";
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"Exception: no"});
}

TEST(ReactivePropertyExtensions, SubscribeUntilTheCollectorEnds)
{
    MessagePubSub bus;
    IntReactiveProperty number(5);
    ReactiveCollection<int> list;
    Engine::EventList<std::string> typed;
    Unsubscriber unsubscriber;
    std::string heard;
    auto hear = [&](int value) { heard += std::to_string(value) + " "; };

    SubscribeWith(number, hear, unsubscriber);
    SubscribeAndFireWith(number, hear, unsubscriber);
    SubscribeWith<int>(bus, hear, unsubscriber);
    CountChangedSubscribeWith(list, hear, unsubscriber);
    AddRangeSubscribeWith(list, [&](auto& event) { hear(event.Value[0]); }, unsubscriber);
    AddListenerWith(typed, [&](const std::string& text) { heard += text; }, unsubscriber);
    auto change = [&] {
        heard += "| ";
        number.SetValue(6);
        bus.Publish<int>(7);
        list.AddRange(std::vector{8});
        typed.Raise("9 ");
    };
    change();
    unsubscriber.UnsubscribeAll();
    change();
    EXPECT_EQ(heard, "5 | 6 6 7 1 8 9 | ");
}

TEST(ReactivePropertyExtensions, AMethodSubscribedTwiceEndsTwice)
{
    struct Hearer : Engine::Receiver
    {
        void Hear(int) { ++Calls; }
        int Calls = 0;
    } hearer;
    IntReactiveProperty number;
    Unsubscriber unsubscriber;
    SubscribeWith(number, {&hearer, &Hearer::Hear}, unsubscriber);
    SubscribeWith(number, {&hearer, &Hearer::Hear}, unsubscriber);
    number.SetValue(1);
    EXPECT_EQ(hearer.Calls, 2);
    unsubscriber.UnsubscribeAll();
    number.SetValue(2);
    EXPECT_EQ(hearer.Calls, 2);
}

TEST(ReactivePropertyExtensions, AFailingFirstCallStillEndsWithTheOthers)
{
    IntReactiveProperty number;
    Unsubscriber unsubscriber;
    int calls = 0;
    auto fail = [&](int) {
        ++calls;
        throw Engine::Error("");
    };
    EXPECT_THROW(SubscribeAndFireWith(number, fail, unsubscriber), Engine::Error);
    unsubscriber.UnsubscribeAll();
    number.SetValue(1);
    EXPECT_EQ(calls, 1);
}

TEST(ReactivePropertyExtensions, BoundPropertiesFollowTheirSource)
{
    IntReactiveProperty source(2);
    Unsubscriber unsubscriber;
    auto target = std::make_unique<IntReactiveProperty>(1);
    StringReactiveProperty text;
    int notifications = 0;
    target->Subscribe([&](int) { ++notifications; });

    BindFrom(*target, source, unsubscriber);
    BindFrom(text, source, [](int value) { return std::to_string(value); }, unsubscriber);
    source.SetValue(2);
    EXPECT_EQ(notifications, 1);
    source.SetValue(3);
    EXPECT_EQ(target->Value(), 3);
    EXPECT_EQ(text.Value(), "3");

    target.reset();
    source.SetValue(4);
    unsubscriber.UnsubscribeAll();
    source.SetValue(5);
    EXPECT_EQ(text.Value(), "4");
}

TEST(ReactiveBridge, StreamsOfPropertiesAndMessages)
{
    auto number = std::make_unique<IntReactiveProperty>(5);
    std::string heard;
    auto hear = [&](int value) { heard += std::to_string(value) + " "; };
    auto stream = ToObservable(*number);
    auto first = stream.Subscribe(hear);
    auto quiet = ToObservable(*number, false).Subscribe(hear);
    number->SetValue(6);
    number->SetValue(6);
    first->Dispose();
    first->Dispose();
    EXPECT_EQ(heard, "5 6 6 6 6 ");

    heard.clear();
    auto value = ToRxReactiveProperty(*number);
    value.Subscribe(hear);
    number->SetValue(6);
    EXPECT_EQ(heard, "6 6 ") << "the value at once, then from the quiet stream only";

    MessagePubSub bus;
    heard.clear();
    auto messages = MessageAsObservable<int>(bus).Subscribe(hear);
    bus.Publish<int>(1);
    messages->Dispose();
    bus.Publish<int>(2);
    EXPECT_EQ(heard, "1 ");

    number.reset();
    EXPECT_THROW(stream.Subscribe(hear), Engine::NullReferenceError);
    quiet->Dispose();
}
