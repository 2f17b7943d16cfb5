#include "engine/ui/text_label.h"
#include "meta/friends/friends_messages.h"
#include "meta/squads/squad_messages.h"
#include "screens/main/view_utils.h"
#include "screens/social/info_popup.h"
#include "screens/social/squads/squad_invitation_modal_view.h"
#include "screens/social/squads/squad_invite_presenter.h"
#include "tests/screens/main/main_screen_test.h"
#include "ui/modals/auto_hide_info_popup_view.h"

namespace App::Client::Meta::Views::Squads
{

using namespace Lib::Engine;
using namespace Mechanic::Squads::Impl::Messages;
using namespace Routes;
using Invite = SquadEvent::Invite;
using Warning = SquadEvent::Warning;
using UI::ModalWindows::AutoHideInfoPopupView;
using UI::ModalWindows::ModalManager;

// On the menus' real scene; the test speaks for the squad service.
class SquadNewsTest : public MainScreenTest
{
protected:
    template <class TEvent, class... Arguments>
    static void Tell(Arguments&&... arguments)
    {
        using Event = std::shared_ptr<const SquadEvent>;
        auto& events = MetaFacade::Current().GetObservable<SquadEvent>();
        static_cast<const Subject<Event>&>(events).Push(
            std::make_shared<TEvent>(std::forward<Arguments>(arguments)...));
    }

    // invitations are called by their inviter's first letter
    static Guid IdOf(const std::string& inviter)
    {
        Guid id;
        id.Digits[0] = inviter[0];
        return id;
    }

    static void Invite(const std::string& inviter)
    {
        Mechanic::Meta::Models::FriendData data;
        data.MetaData.emplace().Name = inviter;
        Tell<SquadEvent::Invite::New>(IdOf(inviter), data);
    }

    static void Expire(const std::string& inviter) { Tell<SquadEvent::Invite::Expired>(IdOf(inviter)); }

    // nothing while no such window is up
    template <class TWindow>
    static std::string TextIn(std::string_view path)
    {
        const auto window = FindFirst<TWindow>();
        return window ? FindNodes(window->Node(), path).at(0)->template FindComponent<TextLabel>()->Caption() : "";
    }

    static std::string Inviter() { return TextIn<SquadInvitationModalView>("Contact/Name"); }

    static void Answer(void (SquadInvitationModalView::*button)())
    {
        (*FindFirst<SquadInvitationModalView>().*button)();
    }
};

TEST_F(SquadNewsTest, InvitationsWaitForTheirMomentAndComeOnce)
{
    std::string answers;
    auto& bus = Lib::Basis::MessagePubSub::Instance();
    auto accepting = bus.Subscribe<AcceptSquadInviteCommand>(
        [&](auto& command) { answers += {'+', char(command.InviteUuid.Digits[0]), ' '}; });
    auto rejecting = bus.Subscribe<RejectSquadInviteCommand>(
        [&](auto& command) { answers += {'-', char(command.InviteUuid.Digits[0]), ' '}; });

    const struct
    {
        std::function<void()> Change;
        std::string Inviter, Answers;
    } steps[] = {
        {[] { GoTo<MetaStoreRoute>(), Invite("Ann"), Invite("Ann"); }, "", ""},
        {GoTo<MetaMainRoute>, "Ann", ""},
        {[] { Invite("Ann"), PressBackKey(); }, "", "-A "}, // a refresh names her again
        {[] { Invite("Ann"); }, "", ""},                    // so does the answer to an earlier one
        {[] { GoTo<MetaStoreRoute>(), Invite("Bob"), Invite("Cid"), Expire("Bob"); }, "", ""},
        {GoTo<MetaMainRoute>, "Cid", ""},
        {[] { Invite("Ann"), Invite("Bob"), Invite("Dan"), Answer(&SquadInvitationModalView::Accept); }, "", "+C "},
        {[] { Invite("Dan"); }, "", ""}, // the others wait for a new one
        {[] { Invite("Eva"); }, "Dan", ""},
        {[] { ModalManager::Instance().RestrictAllowedPopupsTo({}), Answer(&SquadInvitationModalView::Reject); }, "",
         "-D "},
        {[] { ModalManager::Instance().RemoveAllRestrictions(); }, "Eva", ""},
        {[] { ModalManager::Instance().HideAll(); }, "", ""}, // no answer, so a refresh brings her back
        {[] { Invite("Eva"); }, "Eva", ""},
        {[] { Expire("Eva"); }, "", ""}, // her window closes by itself
        {[] { Invite("Eva"); }, "", ""},
    };
    for (auto& step : steps)
    {
        answers.clear();
        step.Change();
        RunFor(2);
        EXPECT_EQ(std::pair(Inviter(), answers), std::pair(step.Inviter, step.Answers)) << "step " << &step - steps;
    }
    accepting.Dispose();
    rejecting.Dispose();
}

TEST_F(SquadNewsTest, AProfileOpensOnlyWhereItWasAskedFor)
{
    using namespace Mechanic::Friends::Messages;
    for (bool hasGoneOn : {true, false})
    {
        GoTo<MetaFriendsRoute>();
        Publish(ShowCharacterProfileMessage());
        if (hasGoneOn)
            GoTo<MetaStoreRoute>();
        Publish(CharacterProfileMessage());
        EXPECT_NE(ViewUtils::IsCurrentRoute<MetaCharacterStatsRoute>(), hasGoneOn);
    }
}

TEST_F(SquadNewsTest, ErrorsAreShownOneByOne)
{
    ShowInfoPopup("", "Copied.", nullptr); // somebody else's takes no text away
    Publish(Mechanic::Friends::Messages::FriendsErrorMessage{1003});
    static_cast<const Subject<States::SquadError>&>(MetaFacade::Current().GetObservable<States::SquadError>())
        .Push({4711});
    Tell<Warning::UserQuit>("Bob");

    std::vector<std::string> shown;
    for (double seconds = 0; seconds < 18; seconds += 0.1)
    {
        RunFor(0.1);
        const auto text = TextIn<AutoHideInfoPopupView>("Message");
        if (!text.empty() && (shown.empty() || shown.back() != text))
            shown.push_back(text);
    }
    EXPECT_EQ(shown,
              (std::vector<std::string>{"Copied.", "Your list of friends is full.",
                                        "Something went wrong. Please try again later.", "Bob has left the squad."}));
}

TEST_F(SquadNewsTest, ANoticeTakesThePlaceOfAnother)
{
    for (auto* text : {"Copied.", "Sent."})
    {
        ShowInfoPopup("", text, nullptr);
        RunFor(1);
        EXPECT_EQ(TextIn<AutoHideInfoPopupView>("Message"), text);
    }
}

}
