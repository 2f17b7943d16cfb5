#pragma once

#include "battle/foundation/replication/serializable_component.h"
#include "engine/ecs/component_types.h"

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine::ECS::Serialization
{

struct ReplicatedType
{
    std::string Name;
    ComponentType Type;
    // none for a tag, which has nothing to say but its presence
    void (*Serialize)(void* component, Streams::INetworkStream& stream);

    template <class T>
    static ReplicatedType Of()
    {
        auto type = ComponentTypeOf<T>();
        if (type.Kind() == ComponentKind::Tag)
            return {type.Name(), type, nullptr};
        return {type.Name(), type, [](void* component, Streams::INetworkStream& stream) {
                    static_cast<T*>(component)->Serialize(stream);
                }};
    }
};

// The types that travel in snapshots. A type's id on the wire is its position among their names, ordered
// byte by byte: one name more or less shifts the ids behind it, and peers of another build read nonsense.
class ReplicatedTypes
{
public:
    static constexpr int NoId = -1;

    // Refuses to start with other names than the written ones, and tells them.
    ReplicatedTypes(std::vector<ReplicatedType> types, std::span<const std::string_view> writtenNames);

    // in the order of their ids
    std::span<const ReplicatedType> All() const { return _types; }
    int IdOf(ComponentType type) const { return _ids[type.Id()]; }

private:
    std::vector<ReplicatedType> _types;
    // by component type
    std::vector<std::int16_t> _ids;
};

}
