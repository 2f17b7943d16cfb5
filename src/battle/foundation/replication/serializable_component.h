#pragma once

#include "engine/net/network_stream.h"

namespace Lib::Engine::ECS::Serialization
{

// What replicated components have in common: one function that writes the fields which travel, and reads
// them when the stream is a reading one. The others stay zero on the client.
//
//     void Serialize(INetworkStream& stream) { stream.Process(Value); }
template <class T>
concept ISerializableComponent =
    requires(T& component, Streams::INetworkStream& stream) { component.Serialize(stream); };

}
