/*
 * Builds the services of a battle and wires them to each other, choosing first between the
 * caller's ground and one of its own.
 */
#include "server/world/battle_services.h"

#include "config/app_settings/app_settings.h"
#include "server/world/battle_world.h"

namespace Mechanic::Battle::Impl::Server
{

// Needed only when no ground was given; a tutorial battle has its own scene.
static std::string_view MapOf(const BattleWorld& battle)
{
    using App::Settings::AppSettings;
    return battle.IsInTutorial() ? AppSettings::GetTutorialSceneName() : AppSettings::GetBattleMapSceneName();
}

// Both ground initializers test the same pointer, so OwnGround is dereferenced only when it was
// made. A ground from outside is kept by reference and must outlive the services.
BattleServices::BattleServices(BattleWorld& battle, IPlayerStateHolder& playerStates, const BakedGraphProvider* ground)
    : OwnGround(ground ? nullptr : std::make_unique<BakedGraphProvider>(MapOf(battle))),
      Ground(ground ? *ground : *OwnGround),
      LootPositions(Ground),
      Identities(OwnerIds.GetOwnerId()),
      PlayerInfos(battle, Identities),
      StatisticsData(battle.Entities(), battle, playerStates),
      BattlePassEvents(battle.Flags()),
      Humans(battle, battle.Entities()),
      BattlePassLoot(BattlePassEvents, Humans),
      BattlePassCasts(BattlePassEvents, Humans),
      BattlePassPlaces(BattlePassEvents, Humans, battle.TeamIdProvider().IsTeamMode()),
      Results(battle, playerStates, BattlePassEvents, BattlePassPlaces)
{}

}
