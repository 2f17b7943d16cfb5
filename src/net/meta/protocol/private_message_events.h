/*
 * Plain records for what is pushed to a single player: friend requests and removals, squad
 * invitations, advertisement rewards and a new squad. An empty polymorphic base lets them be held
 * and deleted through one pointer type and told apart by their dynamic type. Each final record
 * declares a static Describe for its own TypeBuilder, which serves the type tables that the JSON
 * reader and writer work from. Only the squad record does more: it converts to the model of a
 * squad session.
 */
#pragma once

// What the topic "user:" and his id tells one player.

#include "net/meta/protocol/friends_api.h"
#include "net/meta/protocol/meta_loot.h"
#include "net/meta/protocol/squad_records.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Api::Protocol::Message::WebSocket
{

// The virtual destructor makes the events polymorphic, so WriteRecord finds the members of the
// event's own class even through a reference to this base.
struct IPrivateMessageEvent
{
    virtual ~IPrivateMessageEvent() = default;
};

struct FriendRequestEvent final : IPrivateMessageEvent
{
    std::string Uuid; // of the request
    HttpResponse::Models::FriendData FriendData;

    static void Describe(Lib::Engine::TypeBuilder<FriendRequestEvent>& type);
};

struct FriendRequestAcceptedEvent final : IPrivateMessageEvent
{
    std::string Uuid;
    HttpResponse::Models::FriendData FriendData;

    static void Describe(Lib::Engine::TypeBuilder<FriendRequestAcceptedEvent>& type);
};

struct FriendDeletedEvent final : IPrivateMessageEvent
{
    std::string Uuid; // of the friendship

    static void Describe(Lib::Engine::TypeBuilder<FriendDeletedEvent>& type);
};

struct SquadInviteEvent final : IPrivateMessageEvent
{
    Lib::Engine::Guid InviteUuid;
    HttpResponse::Models::FriendData Friend; // who invites

    static void Describe(Lib::Engine::TypeBuilder<SquadInviteEvent>& type);
};

struct SquadInviteExpirationEvent final : IPrivateMessageEvent
{
    Lib::Engine::Guid InviteUuid;

    static void Describe(Lib::Engine::TypeBuilder<SquadInviteExpirationEvent>& type);
};

struct AdsMegaCrateStateUpdatedEvent final : IPrivateMessageEvent
{
    // Zero stays if the message leaves a counter out or sends null, since the reader then writes
    // nothing.
    std::int32_t ImpressionsCurrent = 0;
    std::int32_t ImpressionsRequired = 0;
    std::string CrateMetaUid;

    static void Describe(Lib::Engine::TypeBuilder<AdsMegaCrateStateUpdatedEvent>& type);
};

struct AdsImpressionRewardEvent final : IPrivateMessageEvent
{
    std::string Placement;
    std::vector<HttpResponse::Models::MetaLoot> Reward;

    static void Describe(Lib::Engine::TypeBuilder<AdsImpressionRewardEvent>& type);
};

struct PrivateSquadNewEvent final : IPrivateMessageEvent
{
    Lib::Engine::Guid SquadUuid;
    Mechanic::Friends::Model::SquadStatus SquadStatus{};
    std::int32_t Capacity = 0;
    std::vector<HttpResponse::Models::SquadMemberSessionModel> Members;

    // The four values are passed by position, so their order has to follow that of
    // SquadSessionModel. The event is const here and keeps its own list of members.
    explicit operator HttpResponse::Models::SquadSessionModel() const
    {
        return {SquadUuid, SquadStatus, Capacity, Members};
    }

    static void Describe(Lib::Engine::TypeBuilder<PrivateSquadNewEvent>& type);
};

}
