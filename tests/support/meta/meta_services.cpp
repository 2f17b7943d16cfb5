/*
 * Turns what the menus' services report into lines of the host's record and answers the few
 * messages that a screen would answer. The constructor lends the profile and league states to the
 * host and then subscribes in four groups, with one unsubscriber for all of them. States pass
 * through RecordState, which also shortens the set behind IsReady, and messages through On and
 * RecordMessage. The overloads of TextOf supply the wording. The destructor ends the subscriptions
 * before it takes the services apart.
 */
#include "tests/support/meta/meta_services.h"

#include "meta/analytics_events.h"
#include "tests/support/meta/texts.h"

namespace Mechanic::Meta::Testing
{

using namespace Mechanic::Matching::Messages;
using namespace Mechanic::Store::Impl::Client;

MetaServices::MetaServices(Api::IHttpClient& client, Lib::Net::Channel::ChannelClientProvider& channels,
                           RecordedHost& host)
    : App::Client::Meta::MetaServices(client, channels, host),
      _host(host)
{
    // The host borrows these pointers, and null tells it that no services exist. They are set
    // before the first subscription, so a listener that reacts to a recorded line can already ask
    // the host for the states.
    _host.Profile = &Profile.StateProperty();
    _host.Leagues = &Leagues.State();
    HearCommands();
    RecordStates();
    RecordMessages();
    RecordCompany();
}

MetaServices::~MetaServices()
{
    // The handlers keep `this`, so they go first, and nothing that Dispose may still cause is
    // recorded. The host's pointers are cleared last, since they point at states of these
    // services.
    _unsubscriber.UnsubscribeAll();
    Dispose();
    _host.Profile = nullptr;
    _host.Leagues = nullptr;
}

// Every such subscription ends in the destructor, so its handler may keep `this`.
template <class TMessage>
void MetaServices::On(std::function<void(const TMessage&)> handler)
{
    AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<TMessage>(std::move(handler)), _unsubscriber);
}

// These messages ask for something instead of reporting it. They leave no line of their own here;
// the record shows what the calls change.
void MetaServices::HearCommands()
{
    On<PurchaseAllLootBoxesMessage>([this](auto& message) { PurchaseAllLootBoxes(*message.League); });
    On<OfferExpiredMessage>([this](auto& message) { StoreStates.UpdateOfferStatus(message.OfferId); });
}

template <class TState>
void MetaServices::RecordState(std::string name, const StateProperty<TState>& state)
{
    // The state's line comes before the check, so "ready" follows the state that completed the
    // set. With only "League" missing, its first update gives "state League ..." and then "ready".
    // A later update erases nothing, and neither does a name that was never in the set, so "ready"
    // isn't repeated.
    _unsubscriber.Add(state.Follow([this, name](auto& record) {
        _host.Record("state " + name + " " + TextOf(*record));
        if (_missingStates.erase(name) && IsReady())
            _host.Record("ready");
    }));
}

void MetaServices::RecordStates()
{
    // Seven of these names must match the entries of _missingStates letter for letter, or IsReady
    // would stay false. Offers, Store and Matching aren't in that set and hold nothing up.
    RecordState("Profile", Profile.StateProperty());
    RecordState("Inventory", InventoryScope.StateProperty());
    RecordState("Currency", CurrencyScope.StateProperty());
    RecordState("Offers", StoreStates.OffersState());
    RecordState("Store", StoreStates.StoreState());
    RecordState("League", Leagues.State());
    RecordState("Matching", Matching.StateProperty());
    RecordState("BattlePass", BattlePass.State());
    RecordState("Leaderboard", Leaderboard.State());
    RecordState("MicroLeague", MicroLeague.State());

    // Each name brings its own space in front, so with no order under way the line is just
    // "orders".
    _unsubscriber.Add(Requests.Orders().Follow([this](auto& orders) {
        std::string names;
        for (auto& order : orders->UnderWay)
            names += " " + std::string(Lib::Engine::TypeOf(*order).Name);
        _host.Record("orders" + names);
    }));
}

template <class TMessage>
void MetaServices::RecordMessage(std::string name)
{
    // The name is copied into the handler, which runs long after this call has returned. The type
    // needs an overload of TextOf.
    On<TMessage>([this, name](auto& message) { _host.Record("message " + name + " " + TextOf(message)); });
}

void MetaServices::RecordMessages()
{
    using namespace Mechanic::League::Messages;
    RecordMessage<Mechanic::Inventory::Impl::Client::Messages::LevelUpClassSuccessMessage>("LevelUpClassSuccess");
    RecordMessage<LootBoxPurchasedMessage>("LootBoxPurchased");
    RecordMessage<OfferPurchasedMessage>("OfferPurchased");
    RecordMessage<Mechanic::BattlePass::Messages::BattlePassRewardReceivedMessage>("BattlePassRewardReceived");
    RecordMessage<LeagueRewardReceivedMessage>("LeagueRewardReceived");
    RecordMessage<LeagueCrateRewardReceivedMessage>("LeagueCrateRewardReceived");
    RecordMessage<LeagueRewardFailedMessage>("LeagueRewardFailed");
    RecordMessage<TransitionMessage>("Transition");
    // Written out by hand, since it takes three fields of the nested product and has no TextOf.
    On<App::Client::Meta::Analytics::Events::PurchaseConfirmed>([this](auto& message) {
        auto& product = message.Product;
        _host.Record(Lib::Engine::Format("message PurchaseConfirmed {0} {1} {2}", product.Id, product.IsoCurrencyCode,
                                         product.LocalizedPrice));
    });
    On<StorePricesUpdateMessage>([this](auto&) { _host.Record("message StorePricesUpdate"); });
}

void MetaServices::RecordCompany()
{
    using namespace Friends::Messages;
    RecordState("Friends", Sockets.FriendsState());
    RecordState("Megacrate", Sockets.AdsMegacrateState());
    On<FriendsErrorMessage>([this](auto&) { _host.Record("message FriendsError"); });
    On<FriendshipInviteSent>([this](auto&) { _host.Record("message FriendshipInviteSent"); });
    On<CharacterProfileMessage>(
        [this](auto& message) { _host.Record("message CharacterProfile " + message.PlayerCharacter.Profile.Name); });

    // The squad may be null, and RecordState would dereference it, so this state has its own
    // handler that says "none".
    _unsubscriber.Add(Sockets.SquadState().Follow(
        [this](auto& squad) { _host.Record("state Squad " + (squad ? TextOf(*squad) : "none")); }));
    _unsubscriber.Add(Sockets.SquadErrors().Subscribe([this] { _host.Record("squad error"); }));
    _unsubscriber.Add(Sockets.SquadEvents().Subscribe([this](const std::shared_ptr<const States::SquadEvent>& event) {
        // Set before the line is recorded, so a listener that sees the invite already finds its id
        // here. Other events leave the last id in place.
        if (auto* invite = dynamic_cast<const States::SquadEvent::Invite::New*>(event.get()))
            LastInvite = invite->InviteUuid;
        _host.Record("squad " + TextOf(*event));
    }));
    _unsubscriber.Add(Sockets.ChatMessageEvents().Subscribe([this](const Pushes::ChatMessageEvent& message) {
        // A message under the player's own code is recorded but doesn't change LastSpeaker. The
        // comparison reads the profile state, which must have arrived by then.
        if (message.Sender.PublicCode != Profile.StateProperty().Value()->PublicCode)
            LastSpeaker = message.Sender.PublicCode;
        _host.Record("chat " + TextOf(message));
    }));
}

}
