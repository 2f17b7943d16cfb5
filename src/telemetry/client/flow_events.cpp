#include "telemetry/client/flow_events.h"

#include "engine/describe/type_builder.h"

namespace App::Statistics::Client::Events::Flow
{

void InstallEvent::Describe(Lib::Engine::TypeBuilder<InstallEvent>& type) { type.Define<AnonymousClientEventBase>({}); }

void RegistrationEvent::Describe(Lib::Engine::TypeBuilder<RegistrationEvent>& type)
{
    type.Define<ClientEventBase>({});
}

void AuthorizationEvent::Describe(Lib::Engine::TypeBuilder<AuthorizationEvent>& type)
{
    type.Define<ClientEventBase, DeviceMembers>({});
}

void SessionStartEvent::Describe(Lib::Engine::TypeBuilder<SessionStartEvent>& type)
{
    type.Define<ClientEventBase>({});
}

void SessionFinishEvent::Describe(Lib::Engine::TypeBuilder<SessionFinishEvent>& type)
{
    type.Define<ClientEventBase>({});
}

void SmallErrorEvent::Describe(Lib::Engine::TypeBuilder<SmallErrorEvent>& type)
{
    type.Define<ClientEventBase>({FIELD(Error, .Json = "error")});
}

void DownloadStartEvent::Describe(Lib::Engine::TypeBuilder<DownloadStartEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(Size, .Json = "size"),
        FIELD(Content, .Json = "content"),
    });
}

void DownloadFinishEvent::Describe(Lib::Engine::TypeBuilder<DownloadFinishEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(Content, .Json = "content"),
        FIELD(IsSuccess, .Json = "success"),
    });
}

void StartClassSelectedEvent::Describe(Lib::Engine::TypeBuilder<StartClassSelectedEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(ClassId, .Json = "class_id"),
        FIELD(ChangedName, .Json = "changed_name"),
        FIELD(GenderId, .Json = "gender_id"),
    });
}

void Describe(Lib::Engine::EnumBuilder<FriendsRequestType>& values)
{
    values.Define({VALUE(ByPublicId, "by_id"), VALUE(FromPossibleFriends, "possible_friends"),
                   VALUE(FromProfile, "profile"), VALUE(FromChat, "chat")});
}

void FriendRequestEvent::Describe(Lib::Engine::TypeBuilder<FriendRequestEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(ReceiverId, .Json = "receiver_id"),
        FIELD(RequestId, .Json = "request_id"),
        FIELD(RequestType, .Json = "type"),
    });
}

void Describe(Lib::Engine::EnumBuilder<SquadInviteType>& values)
{
    values.Define({VALUE(FromFriendsList, "from_friends_list")});
}

void SquadInviteEvent::Describe(Lib::Engine::TypeBuilder<SquadInviteEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(ReceiverId, .Json = "receiver_id"),
        FIELD(SquadId, .Json = "squad_id"),
        FIELD(InviteType, .Json = "type"),
    });
}

}

namespace App::Statistics::Client::Events::Debug
{

void DebugEvent::Describe(Lib::Engine::TypeBuilder<DebugEvent>& type)
{
    type.Define<AnonymousClientEventBase, DeviceMembers>({
        FIELD(Action, .Json = "action_name"),
        FIELD(Message, .Json = "message"),
        FIELD(FreeDiskSpaceMb, .Json = "free_disk_space_mb"),
        FIELD(TotalDiskSpaceMb, .Json = "total_disk_space_mb"),
        FIELD(NetworkReachability, .Json = "internet_connection"),
    });
}

}
