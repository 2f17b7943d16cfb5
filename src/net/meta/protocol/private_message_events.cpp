/*
 * Binds the events addressed to one player to their JSON keys: friend requests, squad invites, ad
 * rewards and new squads. Follow-up events are tied to earlier ones by id, so a handler needs to
 * keep the ids it was given.
 */
#include "net/meta/protocol/private_message_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::WebSocket
{

void FriendRequestEvent::Describe(Lib::Engine::TypeBuilder<FriendRequestEvent>& type)
{
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(FriendData, .Json = "friend"),
    });
}

// Has the same keys as FriendRequestEvent, so the body does not show which of the two it is; the
// class must be chosen before decoding.
void FriendRequestAcceptedEvent::Describe(Lib::Engine::TypeBuilder<FriendRequestAcceptedEvent>& type)
{
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(FriendData, .Json = "friend"),
    });
}

void FriendDeletedEvent::Describe(Lib::Engine::TypeBuilder<FriendDeletedEvent>& type)
{
    // The key names the link between two friends, not an account, and no friend data comes with
    // it.
    type.Define({FIELD(Uuid, .Json = "friend_link_uuid")});
}

void SquadInviteEvent::Describe(Lib::Engine::TypeBuilder<SquadInviteEvent>& type)
{
    type.Define({
        FIELD(InviteUuid, .Json = "invite_uuid"),
        FIELD(Friend, .Json = "friend"),
    });
}

// Carries the id alone, under the same key as SquadInviteEvent, which lets the expired invite be
// found.
void SquadInviteExpirationEvent::Describe(Lib::Engine::TypeBuilder<SquadInviteExpirationEvent>& type)
{
    type.Define({FIELD(InviteUuid, .Json = "invite_uuid")});
}

void AdsMegaCrateStateUpdatedEvent::Describe(Lib::Engine::TypeBuilder<AdsMegaCrateStateUpdatedEvent>& type)
{
    // Progress comes as a pair, so 3 of 10 impressions leaves 7 to go. The crate's id is read from
    // "reward".
    type.Define({
        FIELD(ImpressionsCurrent, .Json = "impressions_current"),
        FIELD(ImpressionsRequired, .Json = "impressions_required"),
        FIELD(CrateMetaUid, .Json = "reward"),
    });
}

void AdsImpressionRewardEvent::Describe(Lib::Engine::TypeBuilder<AdsImpressionRewardEvent>& type)
{
    type.Define({
        FIELD(Placement, .Json = "placement"),
        FIELD(Reward, .Json = "reward"),
    });
}

void PrivateSquadNewEvent::Describe(Lib::Engine::TypeBuilder<PrivateSquadNewEvent>& type)
{
    type.Define({
        FIELD(SquadUuid, .Json = "squad_uuid"),
        FIELD(SquadStatus, .Json = "squad_status"),
        FIELD(Capacity, .Json = "capacity"),
        FIELD(Members, .Json = "members"),
    });
}

}
