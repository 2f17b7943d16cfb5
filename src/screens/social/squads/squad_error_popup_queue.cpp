/*
 * Turns failures in squads and among friends into translated texts and shows them as popups, one
 * by one. The model merges the squad's warnings and errors into one stream of texts, and the
 * presenter adds the errors of friends, which come as messages. Both ways end in OnErrorMessage,
 * which fills a queue that a single fiber empties.
 */
#include "screens/social/squads/squad_error_popup_queue.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/streams/combine.h"
#include "engine/render/sprite.h"
#include "engine/ui/text/inert.h"
#include "screens/meta_access.h"
#include "screens/social/friends/friend_errors.h"
#include "screens/social/info_popup.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Squads
{

using namespace Lib::Engine;
using Mechanic::Friends::Messages::FriendsErrorMessage;
using States::SquadError;
using States::SquadEvent;

// A code without a case of its own, such as 1006, gets the text for an internal error. The keys
// are literals, so the returned view stays valid.
static std::string_view KeyOf(std::int32_t errorCode)
{
    switch (errorCode)
    {
    case 1000:
        return "main_screen.matching.error.team_is_full";
    case 1001:
        return "main_screen.matching.error.no_team_was_found";
    case 1002:
        return "main_screen.matching.error.not_on_team";
    case 1003:
        return "main_screen.matching.error.on_another_team";
    case 1004:
        return "main_screen.matching.error.incompatible_app";
    case 1005:
        return "main_screen.matching.error.already_invited_them";
    case 1007:
        return "main_screen.matching.error.min_team_size";
    case 1008:
        return "error.invalid_request";
    case 1009:
        return "main_screen.matching.error.their_team_mode_is_locked";
    case 1010:
        return "error.denied_action";
    default:
        return "error.internal";
    }
}

std::string SquadErrorPopupQueueModel::GetExplanationString(const SquadError& error)
{
    return Translated(KeyOf(error.ErrorCode));
}

// Each kind of warning needs its branch here: one that is not known throws instead of showing an
// empty popup.
std::string SquadErrorPopupQueueModel::GetExplanationString(const SquadEvent::Warning& squadEvent)
{
    if (dynamic_cast<const SquadEvent::Warning::MatchmakingCancelled*>(&squadEvent))
        return Translated("main_screen.matching.error.canceled");
    if (auto* leaver = dynamic_cast<const SquadEvent::Warning::UserQuit*>(&squadEvent))
        return Translated("main_screen.matching.error.player_left_team", {{"[USER_NAME]", Inert(leaver->AccountName)}});
    throw OutOfRangeError("There is no text for this warning of a squad.", "squadEvent");
}

static Stream<std::string> Explanations()
{
    auto& facade = MetaFacade::Current();
    // Squad events that are not warnings are dropped here and lead to no popup.
    const auto warnings = facade.GetObservable<SquadEvent>().OfClass<const SquadEvent::Warning>().Map(
        [](const std::shared_ptr<const SquadEvent::Warning>& warning) {
            return SquadErrorPopupQueueModel::GetExplanationString(*warning);
        });
    const auto errors = facade.GetObservable<SquadError>().Map(
        [](const SquadError& error) { return SquadErrorPopupQueueModel::GetExplanationString(error); });
    return Merge(warnings, errors);
}

// The streams are taken from the facade that is current now, and the member is const, so a later
// facade would need a new model.
SquadErrorPopupQueueModel::SquadErrorPopupQueueModel() : ErrorMessages(Explanations()) {}

// -- the popups

void SquadErrorPopupQueuePresenter::SubscribeToState(CompositeDisposable& disposables)
{
    const Delegate<void(const std::string&)> onText(this, &SquadErrorPopupQueuePresenter::OnErrorMessage);
    disposables.Add(Model().ErrorMessages.Subscribe(onText));
    // This one is ended by _unsubscriber in OnDisableImpl, while the subscription to the squad's
    // texts belongs to the disposables.
    HearMessage<FriendsErrorMessage>({this, &SquadErrorPopupQueuePresenter::OnFriendsError}, _unsubscriber);
}

void SquadErrorPopupQueuePresenter::OnFriendsError(const FriendsErrorMessage& message)
{
    OnErrorMessage(Translated(Friends::FriendErrors::GetLocalizationKeyByCode(message.ErrorCode)));
}

void SquadErrorPopupQueuePresenter::OnErrorMessage(const std::string& text)
{
    // The text goes in before the fiber starts, since ShowMessages ends as soon as it finds the
    // queue empty. A fiber that already runs finds the text on its next round; a second one would
    // take texts from the same queue in between.
    _delayedMessageQueue.push_back(text);
    if (!_showing.IsRunning())
        _showing = StartFiber(*this, ShowMessages());
}

Fiber SquadErrorPopupQueuePresenter::ShowMessages()
{
    // With a delay of 2 seconds, three texts that come together go up at 0, 2 and 4 seconds at the
    // earliest, and later if a popup stands longer.
    while (!_delayedMessageQueue.empty())
    {
        // one that comes while another stands would never be seen
        co_await Until([] { return !IsInfoPopupUp(); });
        ShowInfoPopup("", std::move(_delayedMessageQueue.front()), _errorSprite);
        // No wait may come between the move and this line, or the emptied text would still be at
        // the front of the queue.
        _delayedMessageQueue.pop_front();
        // The pause follows the last text too, so one that arrives during it is still shown by
        // this fiber.
        co_await Seconds(_showDelay);
    }
}

void SquadErrorPopupQueuePresenter::Describe(TypeBuilder<SquadErrorPopupQueuePresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_errorSprite, .Required = true), FIELD(_showDelay)});
}

}
