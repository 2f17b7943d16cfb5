#pragma once

#include "config/resources/resource_id.h"
#include "engine/base/vectors.h"
#include "engine/ecs/entity.h"
#include "engine/net/network_stream.h"

// The platform's types that battle components are made of.
namespace Mechanic::Battle
{

namespace ECS = Lib::Engine::ECS;

using Lib::Engine::Vector2;
using Lib::Engine::ECS::Entity;
using Lib::Engine::Resources::ResourceId;
using Lib::Engine::Streams::CastType;
using Lib::Engine::Streams::INetworkStream;

}
