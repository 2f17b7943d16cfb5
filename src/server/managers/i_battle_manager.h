#pragma once

#include "engine/base/guid.h"

#include <memory>

namespace Mechanic::Battle
{
class IPlayerBattleHandler;
}

namespace Mechanic::Battle::Model
{
class IBattleParams;
}

namespace Mechanic::Battle::Impl::Server
{

class PlayerBattle;

// A battle manager, as connections and the process see it.
class IBattleManager
{
public:
    virtual ~IBattleManager() = default;

    // whether the meta server knows this server, if it must
    virtual bool IsServerStartupNotified() const = 0;

    // An older one of that player is removed. The handler must live until this one is.
    virtual void AddPlayerEntrypoint(const Lib::Engine::Guid& playerId, std::shared_ptr<PlayerBattle> playerEntrypoint,
                                     IPlayerBattleHandler& handler) = 0;
    virtual void RemovePlayerEntrypoint(const Lib::Engine::Guid& playerId) = 0;

    // of the coming or running battle; none between two
    virtual const Model::IBattleParams* CurrentBattleParams() const = 0;
};

}
