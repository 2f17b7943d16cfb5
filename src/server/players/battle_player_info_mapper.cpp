#include "server/players/battle_player_info_mapper.h"

#include "battle/foundation/replication/player_battle_handler.h"
#include "core/logging/debug_logger.h"

namespace Mechanic::Battle::Impl::Server
{

using Lib::Engine::Guid;
using Lib::Engine::Logging::DebugLogger;

static constexpr std::string_view Tag = "BattlePlayerInfoMapper";

void BattlePlayerInfoMapper::AddPlayer(const Guid& player, BattlePlayerInfo info)
{
    _playerInfoMapping.Add(_playerToIdentity.Add(player, _identityFabric.AllocateIdentity()), std::move(info));
}

Guid BattlePlayerInfoMapper::AddDummyPlayer()
{
    auto dummy = Guid::New();
    AddPlayer(dummy, {"dummy", Model::BattleViewType::PlayerType::PlayerMale,
                      App::Settings::Resource::TeammateColor::FromTeammateId(0)});
    return dummy;
}

const BattlePlayerInfo& BattlePlayerInfoMapper::GetPlayer(const Guid& player) const
{
    return _playerInfoMapping.At(_playerToIdentity.At(player));
}

BattlePlayerInfoMapper::Identity BattlePlayerInfoMapper::GetIdentity(const Guid& player) const
{
    if (auto* identity = _playerToIdentity.Find(player))
        return *identity;
    return DebugLogger::LogErrorWithType(
        Identity(0), Tag,
        Lib::Engine::Format("{0} not found! All players should be preallocated at the start of the battle!", player));
}

void BattlePlayerInfoMapper::InvalidatePlayerMappings() const
{
    for (auto& [player, consumer] : _consumersHolder.Consumers())
        consumer->HandlePlayerInfoMapping(_playerInfoMapping);
}

void BattlePlayerInfoMapper::UpdateFullPlayerInfoMapping(const Guid& player) const
{
    if (auto* consumer = _consumersHolder.Consumers().Find(player))
        (*consumer)->HandlePlayerInfoMapping(_playerInfoMapping);
    else
        DebugLogger::LogError(Tag, "Trying to sync full player info mapping with a non-existent consumer.");
}

}
