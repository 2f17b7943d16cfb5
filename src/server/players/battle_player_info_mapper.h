#pragma once

#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "net/battle/protocol/battle_player_info.h"

namespace Mechanic::Battle::Impl::Server
{

// Names, looks and identities of all who take part in a battle. They are given before the fighters exist, so that
// clients get the whole list at once.
class BattlePlayerInfoMapper
{
public:
    using Guid = Lib::Engine::Guid;
    using Identity = Shared::Component::Identity;

    // Both must outlive it.
    BattlePlayerInfoMapper(const IConsumersHolder& consumersHolder, Shared::Component::IdentityFabric& identityFabric)
        : _consumersHolder(consumersHolder),
          _identityFabric(identityFabric)
    {}

    // A second time is an ArgumentError.
    void AddPlayer(const Guid& player, BattlePlayerInfo info);
    Guid AddDummyPlayer();

    bool Contains(const Guid& player) const { return _playerToIdentity.Contains(player); }

    // An unknown player is a KeyNotFoundError.
    const BattlePlayerInfo& GetPlayer(const Guid& player) const;
    // for an unknown player an error entry and 0
    Identity GetIdentity(const Guid& player) const;

    // Sends the whole list: to all who are connected, or to one of them.
    void InvalidatePlayerMappings() const;
    void UpdateFullPlayerInfoMapping(const Guid& player) const;

private:
    const IConsumersHolder& _consumersHolder;
    Shared::Component::IdentityFabric& _identityFabric;
    Lib::Engine::Map<Guid, Identity> _playerToIdentity;
    Lib::Engine::Map<Identity, BattlePlayerInfo> _playerInfoMapping;
};

}
