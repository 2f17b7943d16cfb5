/*
 * Holds the wire layout of the reward, player and deployment records, and the lookup of a player's
 * own entry. DeploySettings contains StartPositionInfo and TeammateState entries, each laid out by
 * its own Describe, and travels inside BattleDeploySettingsEvent.
 */
#include "engine/describe/type_builder.h"
#include "net/battle/protocol/battle_player_info.h"
#include "net/battle/protocol/battle_reward.h"
#include "net/battle/protocol/deploy_settings.h"

// The keys are not always in the order of the fields: peers know them as they are.

namespace Mechanic::Battle::Impl::Shared::System
{

void BattleReward::Describe(Lib::Engine::TypeBuilder<BattleReward>& type)
{
    // LootPoints 10, BonusLootPoints 5 and LeaguePoints 3 are 10, 3, 5 in the order of the keys.
    type.Define({
        FIELD(LootPoints, .Key = 0),
        FIELD(BonusLootPoints, .Key = 2),
        FIELD(LeaguePoints, .Key = 1),
    });
}

}

namespace Mechanic::Battle::Impl::Server
{

void BattlePlayerInfo::Describe(Lib::Engine::TypeBuilder<BattlePlayerInfo>& type)
{
    type.Define({
        FIELD(Name, .Key = 0),
        FIELD(PlayerType, .Key = 1),
        FIELD(TeammateColor, .Key = 2),
    });
}

}

namespace Mechanic::Deploy::Model
{

void StartPositionInfo::Describe(Lib::Engine::TypeBuilder<StartPositionInfo>& type)
{
    // Id is the first field but has the last key, 3.
    type.Define({
        FIELD(Id, .Key = 3),
        FIELD(Name, .Key = 0),
        FIELD(Coords, .Key = 1),
        FIELD(PlayersDeployed, .Key = 2),
    });
}

void DeploySettings::TeammateState::Describe(Lib::Engine::TypeBuilder<TeammateState>& type)
{
    type.Define({
        FIELD(Guid, .Key = 0),
        FIELD(Name, .Key = 1),
        FIELD(ClassUid, .Key = 2),
        FIELD(SelectedPoint, .Key = 3),
        FIELD(IsDeployed, .Key = 4),
        FIELD(Color, .Key = 5),
    });
}

const DeploySettings::TeammateState* DeploySettings::GetCurrentPlayer() const
{
    if (!Teammates)
        return nullptr;
    // The first entry with the player's Guid wins. The result points into Teammates, so it is
    // valid only while that list is neither changed nor destroyed.
    auto own = std::ranges::find(*Teammates, PlayerGuid, &TeammateState::Guid);
    return own != Teammates->end() ? &*own : nullptr;
}

void DeploySettings::Describe(Lib::Engine::TypeBuilder<DeploySettings>& type)
{
    // PlayerGuid comes first in the struct but has the highest key, 6, so a new field would take
    // 7.
    type.Define({
        FIELD(PlayerGuid, .Key = 6),
        FIELD(StartPositionIdToInfo, .Key = 0),
        FIELD(Teammates, .Key = 5),
        FIELD(DeathZoneCurrentRadius, .Key = 1),
        FIELD(DeathZonePositionX, .Key = 2),
        FIELD(DeathZonePositionY, .Key = 3),
        FIELD(TimeLeftUntilAutoDeploy, .Key = 4),
    });
}

}
