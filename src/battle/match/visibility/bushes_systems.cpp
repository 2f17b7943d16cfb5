#include "battle/match/visibility/bushes_systems.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/stats/status/status_config.h"
#include "config/abilities/ability_config.h"
#include "config/battle_rules/visibility_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/ecs/command_buffer.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Events::Payload::AbilityExecutionEvent;
using Events::Payload::DamageEvent;

static const Configs::Visibility::VisibilityConfig& CurrentConfig()
{
    return *Configs::GameConfigProvider::Instance().GetGameConfig().VisibilityConfig;
}

void VisibilityEventsSystem::OnCreate()
{
    _config = &CurrentConfig();
    _executions = MakeQuery().All<AbilityExecutionEvent>();
    _damages = MakeQuery().All<DamageEvent>();
}

void VisibilityEventsSystem::OnUpdate()
{
    _executions.ForEach([&](AbilityExecutionEvent& execution) {
        if (auto* ability = execution._ability.Resource(); ability && ability->RevealsCasterInBushes)
            Reveal(execution.Subject.Entity, _config->VisibilityInBushesAfterAbilityUse());
    });
    _damages.ForEach(
        [&](DamageEvent& damage) { Reveal(damage.Subject.Entity, _config->VisibilityInBushesAfterReceivingDamage()); });
}

// also where more time was left
void VisibilityEventsSystem::Reveal(Entity actor, float seconds)
{
    if (auto* visibility = EntityManager().Find<VisibilityRadius>(actor))
        visibility->VisibleInBushesSeconds = seconds;
}

void BushesVisibilityStatusSystem::OnCreate()
{
    _status = CurrentConfig().InvisibleInBushesStatusConfig();
    _players = MakeQuery().All<Component::Snapshot::TagPlayer, VisibilityRadius>().None<TagDead>();
}

void BushesVisibilityStatusSystem::OnUpdate()
{
    if (!_status)
        return;

    _players.ForEach([&](Entity player, VisibilityRadius& visibility) {
        Entity& holder = _playerToStatusHolder[player];
        if (visibility.InvisibleInBushes() == (holder != Entity::Null))
            return;
        // nobody lets the holder's timeline run, so it lasts until it is destroyed here
        if (holder == Entity::Null)
            holder = _status->CreateStatusHolder(EntityManager(), Entity::Null, player, std::nullopt, 0);
        else
            PostUpdateCommands().DestroyEntity(std::exchange(holder, Entity::Null));
    });
}

}
