#pragma once

// What the server replies to joins and pushes on the topics of squads.

#include "engine/describe/type_builder.h"
#include "net/meta/protocol/private_message_events.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::WebSocket
{

template <class TResult>
struct BasePhoenixResponse
{
    std::int32_t Error = 0; // 0: success
    std::string ErrorMessage;
    std::optional<TResult> Result;

    template <class T>
    static void Describe(Lib::Engine::TypeBuilder<T>& type)
    {
        type.Define({
            FIELD(Error, .Json = "error"),
            FIELD(ErrorMessage, .Json = "error_message"),
            FIELD(Result, .Json = "result"),
        });
    }
};

struct SquadUuidEvent
{
    std::optional<Lib::Engine::Guid> SquadUuid; // none: he is in no squad

    static void Describe(Lib::Engine::TypeBuilder<SquadUuidEvent>& type)
    {
        type.Define({FIELD(SquadUuid, .Json = "squad_uuid")});
    }
};

// the join of "squad:lobby"
struct SquadUuidResponse final : BasePhoenixResponse<SquadUuidEvent>
{};

// "squad:create", and the join of a squad's own topic
struct SquadCreationResponse final : BasePhoenixResponse<HttpResponse::Models::SquadSessionModel>
{};

// "invite:list"
struct DelayedSquadInviteList final : BasePhoenixResponse<std::vector<SquadInviteEvent>>
{};

// "invite:create"
struct SquadInviteSendResponse final : BasePhoenixResponse<HttpResponse::Models::SquadInviteCreationResponseModel>
{};

// "invite:accept"
struct SquadInviteAcceptResponse final : BasePhoenixResponse<HttpResponse::Models::SquadSessionModel>
{};

}
