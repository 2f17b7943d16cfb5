#include "meta/squads/squad_manager.h"

#include "config/app_settings/ip_endpoint.h"
#include "core/logging/debug_logger.h"
#include "engine/base/numbers.h"
#include "engine/loop/clock.h"
#include "meta/matching/matching_messages.h"
#include "net/meta/login/token_data.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace Mechanic::Squads::Impl::Client
{

using namespace Meta;
using namespace Messages;
using namespace Pushes;
using Lib::Engine::Clock;
using Lib::Engine::Logging::DebugLogger;
using Lib::Net::Channel::IChannelClient;
using Models::SquadMemberSessionModel;
using Models::SquadSessionModel;
using States::SquadEvent;
using States::SquadMemberState;

std::vector<SquadMemberState> MergeSquad(States::SquadState& squad, const SquadSessionModel& model)
{
    squad.Capacity = model.Capacity;
    squad.SquadStatus = model.SquadStatus;

    auto& members = squad.Members;
    std::vector<SquadMemberState> leavers;
    for (auto index = members.size(); index-- > 0;)
    {
        if (std::ranges::count(model.Members, members[index].Uuid, &SquadMemberSessionModel::Uuid))
            continue;
        leavers.push_back(members[index]);
        members[index] = members.back();
        members.pop_back();
    }

    for (auto& told : model.Members)
    {
        auto updated = States::ToMetaModel(told);
        const auto known = std::ranges::find(members, told.Uuid, &SquadMemberState::Uuid);
        if (known == members.end())
            members.push_back(updated);
        else
        {
            updated.Equipment = known->Equipment;
            *known = updated;
        }
    }
    return leavers;
}

template <class TMessage>
void SquadManager::Hear(const Lib::Basis::MessageHandler<TMessage>& handler)
{
    AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<TMessage>(handler), _unsubscriber);
}

template <class TResult>
const TResult* SquadManager::ResultOf(const BasePhoenixResponse<TResult>& reply)
{
    if (ReportsError(reply.Error))
        return nullptr;
    if (!reply.Result)
        DebugLogger::LogError("SquadManager", "A reply of the lobby has no result.");
    return reply.Result ? &*reply.Result : nullptr;
}

bool SquadManager::ReportsError(std::int32_t error)
{
    if (error != 0)
        _squadErrors.Push({error});
    return error != 0;
}

SquadManager::SquadManager(std::shared_ptr<IChannelClient> channelClient,
                           const PrivateMessageStream& privateMessageEvents,
                           Matching::Impl::Client::AvailableServersProvider& availableServersProvider, IMetaHost& host)
    : _host(host),
      _channelClient(std::move(channelClient)),
      _lobbyService(_channelClient)
{
    _unsubscriber.Add(Follow(privateMessageEvents, this, &SquadManager::OnInvited));
    _unsubscriber.Add(Follow(privateMessageEvents, this, &SquadManager::OnInviteExpired));
    _unsubscriber.Add(Follow(privateMessageEvents, this, &SquadManager::OnNewSquad));
    _unsubscriber.Add(Follow(_userSquadStream, this, &SquadManager::OnBattleStart));
    _unsubscriber.Add(Follow(_userSquadStream, this, &SquadManager::OnMatchmakingExit));
    _unsubscriber.Add(Follow(_userSquadStream, this, &SquadManager::OnUpdated));
    _unsubscriber.Add(Follow(_userSquadStream, this, &SquadManager::OnPlayerUpdate));

    _unsubscriber.Add(availableServersProvider.ServerPingResults.Follow({this, &SquadManager::OnPings}));
    OnPings(availableServersProvider.ServerPingResults.Value());

    Hear<ChooseSquadModeCommand>([this](auto& wish) {
        _hasChosen = true;
        ChooseMode(wish.NewCapacity);
    });
    Hear<CreateSquadInviteCommand>([this](auto& wish) { _lobbyService.CreateSquadInvite(wish.AccountUuid); });
    Hear<AcceptSquadInviteCommand>([this](auto& wish) {
        _hasChosen = true;
        _lobbyService.AcceptSquadInvite(wish.InviteUuid);
    });
    Hear<RejectSquadInviteCommand>([this](auto& wish) { _lobbyService.RejectSquadInvite(wish.InviteUuid); });
    Hear<RequestSquadInviteListCommand>([this](auto&) { _lobbyService.RequestSquadInviteList(); });
    Hear<LeaveSquadCommand>([this](auto&) { Leave(); });
    Hear<Matching::Messages::EnqueueUserToMatchMessage>([this](auto&) {
        if (NoSquadYet())
            Leave();
    });
    Hear<UpdateSquadPlayerStatusCommand>({this, &SquadManager::UpdateStatus});
    Hear<SquadReadyTakenMessage>(
        [this](auto&) { _readyDueUntil = Clock::Now() + Lib::Net::Channel::Outbox::PATIENCE; });
    Hear<SquadCreationResponse>({this, &SquadManager::OnCreated});
    Hear<SquadInviteAcceptResponse>({this, &SquadManager::OnAccepted});
    Hear<SquadInviteSendResponse>({this, &SquadManager::OnInviteSent});
    Hear<DelayedSquadInviteList>({this, &SquadManager::OnInviteList});
    Hear<SquadUpdateCapacityResponse>({this, &SquadManager::OnCapacityUpdated});
    Hear<CurrentSquadResponse>({this, &SquadManager::OnCurrentSquad});
    Hear<SquadChannelErrorMesssage>([this](auto& error) { _squadErrors.Push({error.StatusCode}); });

    _lobbyService.StartWithResponse<SquadUuidResponse>({this, &SquadManager::OnLobbyJoined});
}

void SquadManager::RecreateChannelServices(std::shared_ptr<IChannelClient> newChannelClient)
{
    _channelClient = std::move(newChannelClient);
    _lobbyService.RecreateChannelServices(_channelClient);
    if (_userSquadService)
        _userSquadService->RecreateChannelServices(_channelClient);
}

void SquadManager::Dispose()
{
    StopReceiving();
    _unsubscriber.UnsubscribeAll();
    if (_userSquadService)
        _userSquadService->ShutDown();
    _lobbyService.ShutDown();
}

void SquadManager::ChooseMode(int capacity)
{
    if (capacity == 1)
        Leave();
    else if (NoSquadYet() && !_lobbyService.IsEntering())
        _lobbyService.CreateNewSquad(capacity);
    else
        _lobbyService.UpdateSquadCapacity(capacity);
}

// Also the one that he only waits for.
void SquadManager::Leave()
{
    _hasChosen = true;
    const bool mayBeInSquad = _lobbyService.WithdrawAll() || !NoSquadYet();
    _delayedReadyState.reset();
    ShutDownUserSquadService();
    if (mayBeInSquad)
        _lobbyService.LeaveSquad();
}

void SquadManager::UpdateStatus(const UpdateSquadPlayerStatusCommand& command)
{
    _delayedReadyState = command.PlayerStatus;
    SendDelayedStatus();
}

bool SquadManager::IsUpdatingStatus() const
{
    return _delayedReadyState || _lobbyService.IsUpdatingStatus() || Clock::Now() < _readyDueUntil;
}

void SquadManager::OnPings(const std::shared_ptr<const Matching::Impl::Client::RegionPings>& pings)
{
    if (!pings)
        return;

    _serverPingResults.emplace();
    for (auto& [region, milliseconds] : *pings)
        _serverPingResults->Add(region, Lib::Engine::TruncTo<std::int32_t>(milliseconds));
    SendDelayedStatus();
}

void SquadManager::SendDelayedStatus()
{
    if (_delayedReadyState && _serverPingResults)
        _lobbyService.UpdateSquadPlayerStatus(*std::exchange(_delayedReadyState, {}), *_serverPingResults);
}

// also after every reconnection
void SquadManager::OnLobbyJoined(const SquadUuidResponse& reply)
{
    if (ReportsError(reply.Error))
        return;

    if (reply.Result && reply.Result->SquadUuid)
    {
        // he may be alone in the one that he sees, and want to go on into another
        const auto squad = *reply.Result->SquadUuid;
        if (!Sees(squad) && _lobbyService.ConfirmSquad())
            CreateNewUserSquadService(squad);
        return;
    }

    // it ended while he was away
    if (_userSquadService)
        ShutDownUserSquadService();

    if (!_hasChosen && !_host.IsMetaTutorialFinished() && _host.Features().TeamModeDefaultDuoEnabled())
        ChooseMode(2);
}

void SquadManager::OnCapacityUpdated(const SquadUpdateCapacityResponse& reply)
{
    auto* squad = ResultOf(reply);
    if (!squad || NoSquadYet())
        return;

    _squadState.Value()->Capacity = squad->Capacity;
    _squadState.Fire();
}

void SquadManager::OnCurrentSquad(const CurrentSquadResponse& reply)
{
    auto* current = ResultOf(reply);
    if (!current)
        return;

    if (!current->SquadUuid)
        _squadState.SetValue(nullptr);
    else if (!Sees(*current->SquadUuid))
        CreateNewUserSquadService(*current->SquadUuid);
}

void SquadManager::OnSquadJoined(const SquadCreationResponse& reply)
{
    if (ReportsError(reply.Error))
        return;
    if (reply.Result && Sees(reply.Result->SquadUuid))
        OnSquadUpdate(*reply.Result); // tells who has left while the line was away
    _squadState.SetValue(reply.Result ? std::make_shared<States::SquadState>(States::ToMetaModel(*reply.Result))
                                      : nullptr);
}

void SquadManager::OnCreated(const SquadCreationResponse& reply)
{
    if (auto* squad = ResultOf(reply))
        EnterSquad(*squad);
}

void SquadManager::OnAccepted(const SquadInviteAcceptResponse& reply)
{
    if (auto* squad = ResultOf(reply))
        OnSquadUpdate(*squad);
}

void SquadManager::OnInviteSent(const SquadInviteSendResponse& reply)
{
    using namespace App::Statistics::Client;
    auto* invite = ResultOf(reply);
    if (auto* statistics = ClientStatisticsInitializer::FindFacade(); statistics && invite)
        statistics->FriendInvitedInSquad(invite->ReceiverUuid.ToString(),
                                         invite->SquadUuid ? invite->SquadUuid->ToString() : "",
                                         Events::Flow::SquadInviteType::FromFriendsList);
}

void SquadManager::OnInviteList(const DelayedSquadInviteList& reply)
{
    if (auto* invites = ResultOf(reply))
        for (auto& invite : *invites)
            OnInvited(invite);
}

void SquadManager::OnInvited(const SquadInviteEvent& event)
{
    _squadEvents.Push(std::make_shared<SquadEvent::Invite::New>(event.InviteUuid, event.Friend));
}

void SquadManager::OnInviteExpired(const SquadInviteExpirationEvent& event)
{
    _squadEvents.Push(std::make_shared<SquadEvent::Invite::Expired>(event.InviteUuid));
}

void SquadManager::OnNewSquad(const PrivateSquadNewEvent& event) { OnSquadUpdate(SquadSessionModel(event)); }

void SquadManager::OnPlayerUpdate(const SquadPlayerUpdateEvent& event)
{
    const auto squad = _squadState.Value();
    if (!squad)
        return;

    const auto member = std::ranges::find(squad->Members, event.Uuid, &SquadMemberState::Uuid);
    if (member == squad->Members.end())
        return;

    member->Equipment = event.Equipment;
    member->MetaData = event.Metadata;
    member->LeaguePoints = event.LeaguePoints;
    member->EquippedClassConfig = States::ClassOf(event.Equipment);
    _squadState.Fire();
}

void SquadManager::OnBattleStart(const BattleStartEvent& event)
{
    _squadEvents.Push(std::make_shared<SquadEvent::Matchmaking::Finished>(event.Address, event.BattleUuid,
                                                                          event.SquadUuid, event.SquadCapacity));
    try
    {
        const auto server = App::Settings::IPEndpointHelper::CreateIpEndpoint(event.Address);
        Publish(Matching::Messages::TransitionMessage{server.Address, server.Port, event.BattleUuid.ToString(),
                                                      event.SquadCapacity});
    }
    catch (const Lib::Engine::FormatError& error)
    {
        DebugLogger::LogError(error.Message());
    }
}

void SquadManager::OnMatchmakingExit(const MatchmakingExitEvent&)
{
    _squadEvents.Push(std::make_shared<SquadEvent::Warning::MatchmakingCancelled>());
}

void SquadManager::OnSquadUpdate(const SquadSessionModel& model)
{
    _readyDueUntil = 0;
    if (!Sees(model.SquadUuid))
        return EnterSquad(model);

    const auto squad = _squadState.Value();
    for (auto& leaver : MergeSquad(*squad, model))
        if (leaver.Uuid != Lib::Net::Http::TokenData::Instance()->UserId)
            _squadEvents.Push(
                std::make_shared<SquadEvent::Warning::UserQuit>(leaver.MetaData ? leaver.MetaData->Name : ""));
    _squadState.Fire();
}

void SquadManager::EnterSquad(const SquadSessionModel& model)
{
    CreateNewUserSquadService(model.SquadUuid);
    _squadState.SetValue(std::make_shared<States::SquadState>(States::ToMetaModel(model)));
}

bool SquadManager::Sees(Lib::Engine::Guid squadUuid) const
{
    return !NoSquadYet() && _squadState.Value()->SquadUuid == squadUuid;
}

void SquadManager::CreateNewUserSquadService(Lib::Engine::Guid squadUuid)
{
    ShutDownUserSquadService();
    _userSquadService = std::make_unique<PrivateSquadChannelService>(_channelClient, _userSquadStream, squadUuid);
    _userSquadService->StartWithResponse<SquadCreationResponse>({this, &SquadManager::OnSquadJoined});
}

// With the service goes its ear for the join's reply, so a late one changes nothing.
void SquadManager::ShutDownUserSquadService()
{
    if (auto service = std::move(_userSquadService))
        service->ShutDown();
    _squadState.SetValue(nullptr);
}

}
