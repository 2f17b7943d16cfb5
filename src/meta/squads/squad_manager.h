#pragma once

#include "meta/i_meta_host.h"
#include "meta/matching/available_servers_provider.h"
#include "meta/squads/squad_channel_services.h"
#include "meta/squads/squad_messages.h"
#include "meta/states/squad_event.h"
#include "meta/states/squad_state.h"

namespace Mechanic::Squads::Impl::Client
{

using SquadEventStream = Lib::Engine::Stream<std::shared_ptr<const Meta::States::SquadEvent>>;

// Brings a squad up to date and gives those who left, the last one first. The last member takes a leaver's place, and
// newcomers follow. Equipment is not taken over: it has an event of its own.
std::vector<Meta::States::SquadMemberState> MergeSquad(Meta::States::SquadState& squad,
                                                       const Meta::Models::SquadSessionModel& model);

// The player's squad: sends his wishes to the lobby, follows the squad's own topic, and publishes the
// TransitionMessage when its battle starts.
class SquadManager final : public Lib::Net::Channel::IChannelClientRecreationListener, public Lib::Engine::Disposable
{
public:
    SquadManager(std::shared_ptr<Lib::Net::Channel::IChannelClient> channelClient,
                 const Meta::PrivateMessageStream& privateMessageEvents,
                 Matching::Impl::Client::AvailableServersProvider& availableServersProvider, Meta::IMetaHost& host);

    // Holds none without a squad, and for a moment before each new one.
    const Meta::StateProperty<Meta::States::SquadState>& SquadState() const { return _squadState; }
    const SquadEventStream& SquadEvents() const { return _squadEvents; }
    const Lib::Engine::Stream<Meta::States::SquadError>& SquadErrors() const { return _squadErrors; }
    bool NoSquadYet() const { return !_squadState.Value(); }
    // What he has said is still on its way, or he is ready and the squad's state doesn't show it yet.
    bool IsUpdatingStatus() const;

    // The squad stays in sight, unless the lobby's answer says that it has ended.
    void RecreateChannelServices(std::shared_ptr<Lib::Net::Channel::IChannelClient> newChannelClient) override;
    void Dispose() override;

private:
    // While it lives, so a handler may keep `this`.
    template <class TMessage>
    void Hear(const Lib::Basis::MessageHandler<TMessage>& handler);
    // None for a refusal, which goes to SquadErrors, and for a success without a result, which is logged.
    template <class TResult>
    const TResult* ResultOf(const Meta::Pushes::BasePhoenixResponse<TResult>& reply);
    bool ReportsError(std::int32_t error);

    void ChooseMode(int capacity);
    void Leave();
    void UpdateStatus(const Messages::UpdateSquadPlayerStatusCommand& command);
    void OnPings(const std::shared_ptr<const Matching::Impl::Client::RegionPings>& pings);
    void SendDelayedStatus();

    void OnLobbyJoined(const Meta::Pushes::SquadUuidResponse& reply);
    void OnSquadJoined(const Meta::Pushes::SquadCreationResponse& reply);
    void OnCreated(const Meta::Pushes::SquadCreationResponse& reply);
    void OnAccepted(const Meta::Pushes::SquadInviteAcceptResponse& reply);
    void OnInviteSent(const Meta::Pushes::SquadInviteSendResponse& reply);
    void OnInviteList(const Meta::Pushes::DelayedSquadInviteList& reply);
    void OnCapacityUpdated(const SquadUpdateCapacityResponse& reply);
    void OnCurrentSquad(const CurrentSquadResponse& reply);

    void OnInvited(const Meta::Pushes::SquadInviteEvent& event);
    void OnInviteExpired(const Meta::Pushes::SquadInviteExpirationEvent& event);
    void OnNewSquad(const Meta::Pushes::PrivateSquadNewEvent& event);
    void OnUpdated(const Meta::Pushes::SquadUpdateEvent& event) { OnSquadUpdate(event.Squad); }
    void OnPlayerUpdate(const Meta::Pushes::SquadPlayerUpdateEvent& event);
    void OnBattleStart(const Meta::Pushes::BattleStartEvent& event);
    void OnMatchmakingExit(const Meta::Pushes::MatchmakingExitEvent&);

    void OnSquadUpdate(const Meta::Models::SquadSessionModel& model);
    void EnterSquad(const Meta::Models::SquadSessionModel& model);
    // Its service joins again by itself, and is told then how it stands.
    bool Sees(Lib::Engine::Guid squadUuid) const;
    void CreateNewUserSquadService(Lib::Engine::Guid squadUuid);
    void ShutDownUserSquadService();

    Meta::IMetaHost& _host;
    std::shared_ptr<Lib::Net::Channel::IChannelClient> _channelClient;
    SquadLobbyChannelService _lobbyService;
    std::unique_ptr<PrivateSquadChannelService> _userSquadService;
    const Lib::Engine::Subject<PrivateSquadEvent> _userSquadStream; // of all his squads in turn
    Lib::Basis::ReactiveProperty<std::shared_ptr<Meta::States::SquadState>> _squadState;
    const Lib::Engine::Subject<SquadEventStream::ValueType> _squadEvents;
    const Lib::Engine::Subject<Meta::States::SquadError> _squadErrors;
    std::optional<Lib::Engine::Map<std::string, std::int32_t>> _serverPingResults;
    std::optional<Friends::Model::SquadStatus> _delayedReadyState; // waits for those
    double _readyDueUntil = 0; // game time: the server has taken it, and the squad's state should follow
    bool _hasChosen = false;   // a size or a squad himself, or none: the newcomers' duo comes no more
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
