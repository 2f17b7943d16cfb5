#include "core/bus/message_pub_sub.h"
#include "core/bus/reactive_collection.h"
#include "core/bus/reactive_property.h"
#include "engine/base/error.h"

using namespace Lib;
using namespace Lib::Basis;

// Bus, property and collection deliver by the same rules, whatever a listener does meanwhile.

namespace
{

struct Hearer : Engine::Receiver
{
    Hearer(std::string& heard, char name) : Heard(heard), Name(name) {}

    void Hear(int value)
    {
        Heard += Name + std::to_string(value) + " ";
        if (auto action = std::exchange(Then, nullptr))
            action();
    }

    std::string& Heard;
    char Name;
    std::function<void()> Then;
};

struct Source
{
    virtual ~Source() = default;
    virtual void Add(Hearer* hearer) = 0;
    virtual void Remove(Hearer* hearer) = 0;
    virtual void Send(int value) = 0;
    virtual void End() = 0;
};

struct Bus : Source
{
    void Add(Hearer* hearer) override { Target.Subscribe<int>({hearer, &Hearer::Hear}); }
    void Remove(Hearer* hearer) override { Target.Unsubscribe<int>({hearer, &Hearer::Hear}); }
    void Send(int value) override { Target.Publish<int>(value); }
    void End() override { Target.Dispose(); }

    MessagePubSub Target;
};

struct Property : Source
{
    void Add(Hearer* hearer) override { Target->Subscribe({hearer, &Hearer::Hear}); }
    void Remove(Hearer* hearer) override { Target->Unsubscribe({hearer, &Hearer::Hear}); }
    void Send(int value) override { Target->SetValue(value); }
    void End() override { Target.reset(); }

    std::unique_ptr<IntReactiveProperty> Target = std::make_unique<IntReactiveProperty>();
};

// tells its counts: 1, then 2
struct Collection : Source
{
    void Add(Hearer* hearer) override { Target->CountChangedEvent.Add({hearer, &Hearer::Hear}); }
    void Remove(Hearer* hearer) override { Target->CountChangedEvent.Remove({hearer, &Hearer::Hear}); }
    void Send(int) override { Target->AddRange(std::vector{0}); }
    void End() override { Target.reset(); }

    std::unique_ptr<ReactiveCollection<int>> Target = std::make_unique<ReactiveCollection<int>>();
};

struct Stage
{
    explicit Stage(std::unique_ptr<Source> source) : From(std::move(source))
    {
        for (char name : {'a', 'b', 'c', 'd'})
            Hearers.push_back(std::make_unique<Hearer>(Heard, name));
        for (int i = 0; i < 3; ++i)
            From->Add(Hearers[i].get());
    }

    void Send(int value)
    {
        try
        {
            From->Send(value);
        }
        catch (const Engine::Error&)
        {
            Heard += "failed ";
        }
    }

    std::string Heard;
    std::vector<std::unique_ptr<Hearer>> Hearers;
    std::unique_ptr<Source> From;
};

}

TEST(Delivery, WhateverAListenerDoesMeanwhile)
{
    struct
    {
        const char* What;
        std::function<void(Stage&)> SecondListenerDoes;
        std::string Heard;
        bool IsLast = false;
    } cases[] = {
        {"nothing", [](Stage&) {}, "a1 b1 c1 | a2 b2 c2 "},
        {"add", [](Stage& s) { s.From->Add(s.Hearers[3].get()); }, "a1 b1 c1 | a2 b2 c2 d2 "},
        {"remove", [](Stage& s) { s.From->Remove(s.Hearers[2].get()); }, "a1 b1 c1 | a2 b2 "},
        {"fail", [](Stage&) { throw Engine::Error(""); }, "a1 b1 failed | a2 b2 c2 "},
        {"send", [](Stage& s) { s.From->Send(2); }, "a1 b1 a2 b2 c2 c1 | ", true},
        {"end a receiver", [](Stage& s) { s.Hearers[2].reset(); }, "a1 b1 | a2 b2 "},
        {"end the source", [](Stage& s) { s.From->End(); }, "a1 b1 c1 | ", true},
    };
    for (auto& c : cases)
    {
        std::unique_ptr<Source> sources[] = {std::make_unique<Bus>(), std::make_unique<Property>(),
                                             std::make_unique<Collection>()};
        for (auto& source : sources)
        {
            Stage stage(std::move(source));
            stage.Hearers[1]->Then = [&] { c.SecondListenerDoes(stage); };
            stage.Send(1);
            stage.Heard += "| ";
            if (!c.IsLast)
                stage.Send(2);
            EXPECT_EQ(stage.Heard, c.Heard) << c.What << " in source " << &source - sources;
        }
    }
}

namespace
{

struct OldMessage
{
    int Number;
};

struct NewMessage : OldMessage
{};

struct SharedMessage
{
    static constexpr bool IsObjectMessage = true;
    int Number;
};

struct Screen : Engine::Receiver
{
    void OnOld(const OldMessage& message) { Text += std::to_string(message.Number) + " "; }
    void OnShared(std::shared_ptr<SharedMessage> message) { Text += message ? std::to_string(++message->Number) : "-"; }
    void OnSharedToo(const std::shared_ptr<SharedMessage>& message) { OnShared(message); }

    std::string Text;
};

}

TEST(MessagePubSub, DeliversExactlyTheTypeNamed)
{
    MessagePubSub bus;
    Screen screen;
    bus.Subscribe<OldMessage>({&screen, &Screen::OnOld});
    bus.Subscribe<OldMessage>({&screen, &Screen::OnOld});
    bus.Subscribe<OldMessage>({});
    bus.Publish<NewMessage>({{1}});
    bus.Publish<OldMessage>({2});
    EXPECT_EQ(screen.Text, "2 ") << "the same handler twice is one";

    bus.Unsubscribe<OldMessage>({&screen, &Screen::OnOld});
    bus.Publish<OldMessage>({3});
    EXPECT_EQ(screen.Text, "2 ");
}

TEST(MessagePubSub, SharesObjectMessages)
{
    MessagePubSub bus;
    Screen screen;
    bus.Subscribe<SharedMessage>({&screen, &Screen::OnShared});
    bus.Subscribe<SharedMessage>({&screen, &Screen::OnSharedToo});
    bus.Publish<SharedMessage>(std::make_shared<SharedMessage>(4));
    bus.Publish<SharedMessage>(nullptr);
    EXPECT_EQ(screen.Text, "56--");
}

TEST(MessagePubSub, RefusesSubscribersAfterItsEnd)
{
    MessagePubSub bus;
    bus.Dispose();
    try
    {
        bus.Subscribe<OldMessage>([](const OldMessage&) {});
        FAIL();
    }
    catch (const Engine::DisposedError& error)
    {
        EXPECT_EQ(error.ObjectName(), "MessageBroker");
    }
    bus.Publish<OldMessage>({1});
    bus.Unsubscribe<OldMessage>([](const OldMessage&) {});
    bus.Dispose();
}
