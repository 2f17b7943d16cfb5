#pragma once

// Events of a client's start, login and contacts.

#include "core/basis/debug_event.h"
#include "engine/device/network_reachability.h"
#include "telemetry/client/client_event_base.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace App::Statistics::Client::Events::Flow
{

struct InstallEvent : AnonymousClientEventBase
{
    std::string_view EventName() const override { return "client__install"; }

    static void Describe(Lib::Engine::TypeBuilder<InstallEvent>& type);
};

struct RegistrationEvent : ClientEventBase
{
    std::string_view EventName() const override { return "client__registration"; }

    static void Describe(Lib::Engine::TypeBuilder<RegistrationEvent>& type);
};

struct AuthorizationEvent : ClientEventBase, DeviceMembers
{
    std::string_view EventName() const override { return "client__authorization"; }

    static void Describe(Lib::Engine::TypeBuilder<AuthorizationEvent>& type);
};

struct SessionStartEvent : ClientEventBase
{
    std::string_view EventName() const override { return "client__session_start"; }

    static void Describe(Lib::Engine::TypeBuilder<SessionStartEvent>& type);
};

struct SessionFinishEvent : ClientEventBase
{
    std::string_view EventName() const override { return "client__session_finish"; }

    static void Describe(Lib::Engine::TypeBuilder<SessionFinishEvent>& type);
};

struct SmallErrorEvent : ClientEventBase
{
    std::string Error;

    std::string_view EventName() const override { return "client__small_error"; }

    static void Describe(Lib::Engine::TypeBuilder<SmallErrorEvent>& type);
};

struct DownloadStartEvent : ClientEventBase
{
    std::int32_t Size = 0;
    std::string Content;

    std::string_view EventName() const override { return "client__content_download_start"; }

    static void Describe(Lib::Engine::TypeBuilder<DownloadStartEvent>& type);
};

struct DownloadFinishEvent : ClientEventBase
{
    std::string Content;
    bool IsSuccess = false;

    std::string_view EventName() const override { return "client__content_download_finish"; }

    static void Describe(Lib::Engine::TypeBuilder<DownloadFinishEvent>& type);
};

struct StartClassSelectedEvent : ClientEventBase
{
    std::string ClassId;
    bool ChangedName = false;
    std::string GenderId;

    std::string_view EventName() const override { return "client__class_selected"; }

    static void Describe(Lib::Engine::TypeBuilder<StartClassSelectedEvent>& type);
};

enum class FriendsRequestType : std::int32_t
{
    ByPublicId = 10,
    FromPossibleFriends = 20,
    FromProfile = 30,
    FromChat = 40,
};
void Describe(Lib::Engine::EnumBuilder<FriendsRequestType>& values);

struct FriendRequestEvent : ClientEventBase
{
    std::string ReceiverId;
    std::string RequestId;
    FriendsRequestType RequestType{};

    std::string_view EventName() const override { return "client__friends_request"; }

    static void Describe(Lib::Engine::TypeBuilder<FriendRequestEvent>& type);
};

enum class SquadInviteType : std::int32_t
{
    FromFriendsList = 10,
};
void Describe(Lib::Engine::EnumBuilder<SquadInviteType>& values);

struct SquadInviteEvent : ClientEventBase
{
    std::string ReceiverId;
    std::string SquadId;
    SquadInviteType InviteType{};

    std::string_view EventName() const override { return "client__squad_sent_request"; }

    static void Describe(Lib::Engine::TypeBuilder<SquadInviteEvent>& type);
};

}

namespace App::Statistics::Client::Events::Debug
{

struct DebugEvent : AnonymousClientEventBase, DeviceMembers
{
    using ActionType = Lib::Basis::DebugEvent::ActionType;

    ActionType Action{};
    std::optional<std::string> Message;
    std::int32_t FreeDiskSpaceMb = 0;
    std::int32_t TotalDiskSpaceMb = 0;
    Lib::Engine::NetworkReachability NetworkReachability{};

    std::string_view EventName() const override { return "client__debug"; }

    static void Describe(Lib::Engine::TypeBuilder<DebugEvent>& type);
};

}
