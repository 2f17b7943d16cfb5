#pragma once

#include "server/managers/a_battle_manager.h"

namespace Mechanic::Battle::Impl::Server
{

// When the time for choosing is up, brings in the humans who have not come by themselves, connected or not.
class AutoDeployer
{
public:
    using Guid = Lib::Engine::Guid;

    AutoDeployer(BattleWorld& battleWorld, const Lib::Engine::Map<Guid, EntryPointInfo>& entryPoints)
        : _battleWorld(battleWorld),
          _entryPoints(entryPoints)
    {}

    void Execute(const Lib::Engine::Map<Guid, Model::BattleManagerPlayerState>& players);

private:
    void Deploy(const Guid& player, const Model::BattleManagerPlayerState& state);

    BattleWorld& _battleWorld;
    const Lib::Engine::Map<Guid, EntryPointInfo>& _entryPoints;
};

}
