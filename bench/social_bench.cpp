// The bars of friends, chat, handbook and guide: the real client against the program `meta_server`.

#include "bench/screen_bars.h"
#include "meta/chat/chat_manager.h"
#include "screens/meta_access.h"
#include "screens/social/chat/chat_presenter.h"
#include "screens/social/friends/friends_list_view.h"
#include "screens/social/guide/tutorial_focus.h"

namespace
{

using namespace RealClient;
using namespace App::Client::Meta;
using namespace Views::Friends;
using Mechanic::Chat::ChatMessageEvent;
using Mechanic::Chat::ChatMessageEventWithHistory;
using UI::ModalWindows::ModalManager;

// Opens the friends, the chat and the handbook in turn and measures each at rest, then going back
// and forth between them. Between these it feeds made-up friends and chat lines into the client's
// own state and streams, and checks that equal data, long chats and focus targets cause no
// repeated work. The screen must be open before its measurement, since the rows and views are
// looked up among those that exist.
void OpenFriends()
{
    ModalManager::Instance().HideAll();
    MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaFriendsRoute>());
}

void OpenChat()
{
    MetaFacade::Current().Router.GoToDefault({});
    UI::ModalWindows::ShowModal<Views::Chat::ChatModalSetting>();
}

void OpenHandbook()
{
    ModalManager::Instance().HideAll();
    MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaZarvikopediaRoute>());
}

void MeasureFocus()
{
    ModalManager::Instance().HideAll();
    MetaFacade::Current().Router.GoToDefault({});
    Rest();
    auto& focus = *FindFirst<Views::TutorialFocus>();
    // One name for a button and one for a target that is not there: a missing target must not be
    // searched for again in each frame.
    for (const std::string name : {"ButtonStartBattle", "nobody"})
    {
        const int before = focus.Searches();
        focus.SetTarget(name);
        for (int frame = 0; frame < 1000; ++frame)
            PlayFrame();
        // The difference covers SetTarget too, so one search at the start is allowed and one a
        // frame would give about 1,000.
        Bar("searches in 1,000 frames of a focus on " + name, focus.Searches() - before, 1);
    }
    // Clears the focus and its panel before the screens are visited again.
    focus.SetTarget(std::nullopt);
    focus.HideBlockingPanel();
}

void SetFriends(int count)
{
    using State = std::shared_ptr<FriendsState>;
    // Views get the state as read-only. The reference cast throws if it is not a reactive property
    // underneath, and the const cast then allows writing to it.
    auto& property = const_cast<Lib::Basis::ReactiveProperty<State>&>(
        dynamic_cast<const Lib::Basis::ReactiveProperty<State>&>(Views::StateOf<FriendsState>()));
    const auto state = std::make_shared<FriendsState>();
    for (int i = 0; i < count; ++i)
    {
        auto& contact = state->Contacts.emplace_back();
        // One byte tells the friends apart, so ids are unique up to a count of 256; friend 256
        // would get the id of friend 0.
        contact.PlayerId.Digits[0] = std::uint8_t(i);
        contact.Name = "Friend " + std::to_string(i);
        contact.ContactType = FriendsState::ContactType::Friend;
    }
    property.SetValue(state);
}

// A row that is filled anew closes its menu.
void MeasureEqualList()
{
    SetFriends(100);
    Rest(0.5);
    std::vector<FriendsElementView*> rows;
    FindAll(rows);
    // An open menu serves as the mark: rows that are filled anew lose it.
    for (auto* row : rows)
        row->SetPopupShown(true);
    // A new state object with equal contents, so that only a comparison of the contents can tell
    // that nothing changed.
    SetFriends(100);
    PlayFrame();
    const auto updated = std::ranges::count_if(rows, [](auto* row) { return !row->_popupMenu->IsActive(); });
    Bar(Format("an equal list of 100 friends arrives: rows updated, of {0}", rows.size()), double(updated), 0);
}

void Chatter(int lines)
{
    auto& live = MetaFacade::Current().GetObservable<ChatMessageEvent>();
    for (int line = 0; line < lines; ++line)
    {
        ChatMessageEvent message;
        message.Text = Format("{0} bottles of beer on the wall", line % 100);
        static_cast<const Subject<ChatMessageEvent>&>(live).Push(message);
        if (line % 20 == 0)
            PlayFrame(10);
    }
    Rest(1);
}

void MeasureChatter()
{
    // The first 100 lines give the baseline, and 4,900 more bring the total to 5,000.
    Chatter(100);
    const auto early = Census();
    Chatter(4900);
    const auto late = Census();
    for (auto* name : {"nodes", "textures", "bus subscribers"})
        Bar(Format("{0} after 5,000 lines, more or fewer than after 100", name),
            std::abs(late.at(name) - early.at(name)), 0);
}

void Measure()
{
    const Answers answers;

    OpenFriends();
    MeasureAtRest("the friends", answers);
    // Comes after the measurement at rest, since it replaces the friends, and while their screen
    // is still open.
    MeasureEqualList();

    OpenChat();
    MeasureChatter();
    MeasureAtRest("the chat", answers);

    OpenHandbook();
    MeasureAtRest("the handbook", answers);
    MeasureFocus();
    MeasureVisits({{"friends", OpenFriends}, {"chat", OpenChat}, {"handbook", OpenHandbook}});
}

}

int main() { return MeasureMenusOf("tests/meta/friends.json", "00000002-0000-4000-8000-000000000001", Measure); }
