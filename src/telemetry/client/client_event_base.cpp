/*
 * Lists which members of the client event types are serialized and under which JSON names. The
 * event structs form a chain from anonymous to player to battle events, and each derived Describe
 * adds its own fields and names its direct base. DeviceMembers stands outside that chain and names
 * no base.
 */
#include "telemetry/client/client_event_base.h"

#include "engine/describe/type_builder.h"

namespace App::Statistics::Client::Events
{

void AnonymousClientEventBase::Describe(Lib::Engine::TypeBuilder<AnonymousClientEventBase>& type)
{
    type.Define({
        FIELD(InstallId, .Json = "install_id"),
        FIELD(SessionId, .Json = "session_id"),
        FIELD(BuildTag, .Json = "build_tag"),
        FIELD(PlatformId, .Json = "platform"),
    });
}

void ClientEventBase::Describe(Lib::Engine::TypeBuilder<ClientEventBase>& type)
{
    type.Define<AnonymousClientEventBase>({
        FIELD(ProfileId, .Json = "profile_id"),
        FIELD(IsDeveloper, .Json = "is_dev"),
        FIELD(Flags, .Json = "flags"),
        FIELD(Country, .Json = "country"),
        FIELD(IsOrganic, .Json = "ref_is_organic"),
    });
}

void ClientBattleEventBase::Describe(Lib::Engine::TypeBuilder<ClientBattleEventBase>& type)
{
    type.Define<ClientEventBase>({FIELD(BattleId, .Json = "battle_id")});
}

void DeviceMembers::Describe(Lib::Engine::TypeBuilder<DeviceMembers>& type)
{
    type.Define({
        FIELD(DeviceModel, .Json = "device_model"),
        FIELD(MemorySize, .Json = "device_mem_size_mb"),
        FIELD(AvailableMem, .Json = "device_free_mem_mb"),
        FIELD(ProcessorType, .Json = "processor_type"),
        FIELD(GraphicDeviceName, .Json = "graphic_device_name"),
        FIELD(GraphicMemSize, .Json = "graphic_mem_size_mb"),
    });
}

// An enum can't hold a static member, so its Describe is a free function in the enum's own
// namespace.
void Describe(Lib::Engine::EnumBuilder<StepStatus>& values)
{
    values.Define({VALUE(Started, "started"), VALUE(Finished, "finished")});
}

}
