#include "screens/social/chat/chat_presenter.h"

#include "config/app_settings/developer_preferences.h"
#include "engine/audio/audio_source.h"
#include "engine/base/process.h"
#include "engine/input/input.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/input_field.h"
#include "meta/chat/chat_manager.h"
#include "net/meta/channels/outbox.h"
#include "screens/social/chat/test_chatter.h"
#include "tests/screens/main/main_screen_test.h"

namespace App::Client::Meta::Views::Chat
{

using namespace Lib::Engine;
using Mechanic::Chat::ChatMessageEvent;
using Mechanic::Chat::ChatMessageEventWithHistory;

class ChatTest : public MainScreenTest
{
protected:
    ChatTest()
    {
        UI::ModalWindows::ShowModal<ChatModalSetting>();
        RunFor(0.5);
        List = FindFirst<ChatScrollAdapter>();
    }

    // texts are numbered
    void Hear(int count)
    {
        auto& messages = MetaFacade::Current().GetObservable<ChatMessageEventWithHistory>();
        for (int i = 0; i < count; ++i)
            static_cast<const ReplaySubject<ChatMessageEventWithHistory>&>(messages).Push(
                {{std::to_string(++_heard), {}}});
        RunFor(0.3);
    }

    // up or down
    void Turn(int steps)
    {
        PointerEvent event;
        event.WheelSteps = {0, steps > 0 ? 1.f : -1.f};
        for (; steps != 0; steps -= steps > 0 ? 1 : -1)
            for (auto& component : List->Node().Components())
                if (auto* handler = dynamic_cast<IWheelHandler*>(component.get()))
                    handler->OnWheel(event);
        RunFor(0.1);
    }

    std::string TextOf(int index) { return List->Data()[index].Text; }

    Ref<ChatScrollAdapter> List;

private:
    int _heard = 0;
};

TEST_F(ChatTest, WithAKeyboardThePlayerTypesAtOnceAndGoesOnUntilHeLeaves)
{
    auto press = [](Key key) {
        Input::Queue({.Kind = InputKind::KeyDown, .Key = key});
        Input::Queue({.Kind = InputKind::KeyUp, .Key = key});
        RunFor(0.1);
    };
    const auto platform = Platform();
    SetPlatform(PlatformKind::Phone); // which may have one, too
    for (auto* text : {"hello", "", "anyone?"})
    {
        Input::QueueText(text);
        RunFor(0.1);
        EXPECT_EQ(FindFirst<InputField>()->Content(), text);
        press(Key::Enter);
    }
    press(Key::Escape);
    EXPECT_FALSE(UI::ModalWindows::ModalManager::Instance().HasSettingShownOrInQueue<ChatModalSetting>());
    SetPlatform(platform);
}

TEST_F(ChatTest, ClosesForWhatTellsThatALineDoesNotArriveAfterTheOneThatThePlayerWrites)
{
    const std::function<void()> troubles[] = {[] { Publish(Mechanic::Chat::ChatRefusedMessage()); },
                                              [] { Publish(Lib::Net::Channel::OutboxWaitsMessage()); }};
    const auto isOpen = [] {
        return UI::ModalWindows::ModalManager::Instance().HasSettingShownOrInQueue<ChatModalSetting>();
    };
    for (auto& tell : troubles)
        for (auto* written : {"half a li", ""})
        {
            UI::ModalWindows::ShowModal<ChatModalSetting>();
            RunFor(0.5);
            FindFirst<InputField>()->SetContent(written);
            tell();
            EXPECT_EQ(isOpen(), *written != 0);
            FindFirst<ChatPresenter>()->Send(written);
            EXPECT_FALSE(isOpen());
            RunFor(0.5);
        }
}

TEST_F(ChatTest, TheListFollowsNewMessagesUntilThePlayerScrollsUp)
{
    const struct
    {
        int Messages;
        int Wheel; // up
        bool IsAtEnd;
    } steps[] = {
        {20, 0, true}, {0, 4, false}, {1, 0, false}, {40, 0, false}, {0, -60, true}, {1, 0, true},
    };
    std::string first;
    for (auto& step : steps)
    {
        if (step.Wheel != 0)
            Turn(step.Wheel);
        if (step.Messages > 0)
            Hear(step.Messages);
        EXPECT_EQ(List->LastVisibleIndex() == List->ItemCount() - 1, step.IsAtEnd) << "step " << &step - steps;

        // who reads stays where he is, as long as that message is kept
        const auto seen = TextOf(*List->FirstVisibleIndex());
        if (step.Messages == 1 && !step.IsAtEnd)
            EXPECT_EQ(seen, first);
        first = seen;
    }
    EXPECT_EQ(List->ItemCount(), 50);
    EXPECT_EQ(TextOf(0), "13");
}

TEST_F(ChatTest, RowsFadeOutAtTheTop)
{
    Hear(50);
    const float height = List->View().Viewport().Size().y;
    for (auto [middle, alpha] : {std::pair(-10.f, 0.f), {0.f, 0.f}, {25.f, 0.5f}, {50.f, 1.f}, {200.f, 1.f}})
    {
        List->JumpTo(20, {0.5f, middle / height});
        RunFor(0.1);
        EXPECT_NEAR(List->HolderOf(20)->Root().Node().FindComponent<CanvasGroup>()->Alpha(), alpha, 0.01) << middle;
    }
}

TEST_F(ChatTest, TheTestChatterRepeatsItselfWhileItIsSwitchedOn)
{
    std::vector<std::string> said;
    auto listening = Lib::Basis::MessagePubSub::Instance().Subscribe<Mechanic::Chat::ChatSendCommand>(
        [&](auto& command) { said.push_back(command.MessageContent.substr(0, 5)); });
    auto& chatter = *FindFirst<TestChatter>();
    for (bool isOn : {false, true, false})
    {
        Settings::DeveloperPreferences::EnableTestChatter.SetValue(isOn);
        chatter.SetEnabled(false);
        chatter.SetEnabled(true);
        RunFor(4.5);
    }
    EXPECT_EQ(said, (std::vector<std::string>{"Lorem", "Test2", "Anoth", "Lorem"}));
    listening.Dispose();
}

TEST_F(ChatTest, WhatWasSaidBeforeIsNotHeard)
{
    auto& live = MetaFacade::Current().GetObservable<ChatMessageEvent>();
    for (bool isHistory : {true, false})
    {
        ChatMessageEvent message{"hello", {Guid::New(), "", {}}, isHistory};
        static_cast<const Subject<ChatMessageEvent>&>(live).Push(message);

        std::vector<AudioSource*> sources;
        FindAll(sources);
        const bool isHeard = std::ranges::any_of(
            sources, [](auto* source) { return source->IsPlaying() && source->Clip->Name() == "Message"; });
        EXPECT_EQ(isHeard, !isHistory);
    }
}

TEST(ChatTexts, OnlyBlanksAndLineBreaksAreEmpty)
{
    for (auto [text, isEmpty] : {std::pair("", true), {" \n \n", true}, {"\t", false}, {"  hi ", false}})
        EXPECT_EQ(ChatPresenter::IsEmptyMessage(text), isEmpty) << text;
}

}
