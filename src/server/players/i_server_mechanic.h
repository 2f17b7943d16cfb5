#pragma once

#include "engine/base/guid.h"

#include <memory>

namespace Mechanic
{

namespace Battle
{
class IPlayerBattle;
class IPlayerBattleHandler;
}

// Where connections get their players' entry points.
class IServerMechanic
{
public:
    virtual ~IServerMechanic() = default;

    // The handler must live until the entry point is destroyed.
    virtual std::shared_ptr<Battle::IPlayerBattle> InitPlayerEntrypoint(const Lib::Engine::Guid& client,
                                                                        Battle::IPlayerBattleHandler& handler) = 0;
    virtual void DestroyPlayerEntrypoint(const Lib::Engine::Guid& client) = 0;
};

}
