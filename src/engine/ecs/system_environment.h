#pragma once

namespace Lib::Engine::ECS
{

class CommandBuffer;
class EntityManager;

// What code called by a system needs of it. Changes deferred here are made right after that system's
// update.
struct ISystemEnvironment
{
    virtual ~ISystemEnvironment() = default;
    virtual ECS::EntityManager& EntityManager() = 0;
    virtual CommandBuffer& PostUpdateCommands() = 0;
};

}
