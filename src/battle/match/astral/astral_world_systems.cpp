/*
 * Leads fighters from the astral world into the real one by swapping marker components, and
 * applies what depends on them. InAstralWorld counts down to an automatic exit, ExitingAstralWorld
 * counts down to its completion, and InRealWorld ends the journey. AstralWorldSpeedUpSystem keeps
 * one status per astral fighter until InRealWorld appears, and
 * MaterialWorldPlayerInitializationSystem then handles a living player's initial effect once.
 */
#include "battle/match/astral/astral_world_systems.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/healing/auto_heal_systems.h"
#include "battle/stats/status/status_configs.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/astral_world_config.h"
#include "config/scenarios/scenario_config.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;

static const Configs::AstralWorldConfig& Astral()
{
    return *Configs::GameConfigProvider::Instance().GetGameConfig().AstralWorldConfig;
}

void AstralWorldSystem::StartExitingAstralWorld(ECS::EntityManager& entities, Entity fighter)
{
    // A repeated call changes nothing: an exit under way keeps its remaining time, and a fighter
    // in the real world isn't sent out again.
    if (!entities.Has<ExitingAstralWorld>(fighter) && !entities.Has<InRealWorld>(fighter))
        entities.Add(fighter, ExitingAstralWorld{Astral().ExitDuration});
}

// Leaves out exiting fighters, so the automatic timer stops once an exit has begun, by itself or
// through another caller.
void AstralWorldSystem::OnCreate() { _staying = MakeQuery().All<InAstralWorld>().None<ExitingAstralWorld>(); }

void AstralWorldSystem::OnUpdate()
{
    _staying.ForEach([&](Entity fighter, InAstralWorld& astral) {
        astral.AutoExitAstralWorldTimer -= Time().Delta;
        if (astral.AutoExitAstralWorldTimer <= 0)
            StartExitingAstralWorld(EntityManager(), fighter);
    });
}

void ExitFromAstralSystem::OnCreate() { _exiting = MakeQuery().All<ExitingAstralWorld>(); }

void ExitFromAstralSystem::OnUpdate()
{
    _exiting.ForEach([&](Entity fighter, ExitingAstralWorld& exit) {
        exit.CompleteExitInRealWorldTimer -= Time().Delta;
        // With 0.05 left and a delta of 0.1 the timer falls to -0.05 and the exit completes in
        // this tick; exactly 0 counts as over too.
        if (exit.CompleteExitInRealWorldTimer > 0)
            return;

        // Queued, since the query is still being walked; the markers of the two worlds change
        // together.
        auto& commands = PostUpdateCommands();
        commands.Remove<ExitingAstralWorld>(fighter);
        commands.Remove<InAstralWorld>(fighter);
        commands.Add<InRealWorld>(fighter);
        commands.Add<Component::Casting::RefreshUltimateCooldownComponent>(fighter);
        if (auto delay = AutoHealDelayOf(EntityManager(), fighter))
            commands.Add(fighter, *delay);
    });
}

// Must hold wherever the system runs, as OnUpdate dereferences SpeedUpStatusConfig.
bool AstralWorldSpeedUpSystem::IsSpeedUpConfigured() { return Astral().SpeedUpStatusConfig != nullptr; }

void AstralWorldSpeedUpSystem::OnCreate() { _astral = MakeQuery().All<InAstralWorld>(); }

void AstralWorldSpeedUpSystem::OnUpdate()
{
    // nobody lets a holder's timeline run, so its status lasts until it is destroyed here
    _astral.ForEach([&](Entity fighter) {
        if (!_playerToStatusHolder.Contains(fighter))
            _playerToStatusHolder.Add(fighter, Astral().SpeedUpStatusConfig->CreateStatusHolder(
                                                   EntityManager(), Entity::Null, fighter, {}, 0));
    });

    // Backwards, because Remove changes the map: from three entries it visits 2, 1, 0, and a
    // removal doesn't disturb those still to come.
    for (auto i = _playerToStatusHolder.Count(); i-- > 0;)
    {
        auto [fighter, holder] = _playerToStatusHolder.EntryAt(i);
        // An exiting fighter has no InRealWorld yet and so keeps its speed-up until the exit is
        // complete.
        if (!EntityManager().Has<InRealWorld>(fighter))
            continue;
        PostUpdateCommands().DestroyEntity(holder);
        _playerToStatusHolder.Remove(fighter);
    }
}

void MaterialWorldPlayerInitializationSystem::OnCreate()
{
    _newcomers =
        MakeQuery().All<TagAlive, Component::Snapshot::TagPlayer, InRealWorld>().None<TagInitializedMaterialPlayer>();
}

void MaterialWorldPlayerInitializationSystem::OnUpdate()
{
    _newcomers.ForEach([&](Entity fighter) {
        if (_scenario.ApplyInitialPlayerEffectToBots ||
            !EntityManager().Has<Server::Component::BotIdComponent>(fighter))
            StartInitialEffect(fighter);
        // Set even where no effect was started, so a newcomer is looked at once.
        PostUpdateCommands().Add<TagInitializedMaterialPlayer>(fighter);
    });
}

void MaterialWorldPlayerInitializationSystem::StartInitialEffect(Entity fighter)
{
    auto* effect = _scenario.InitialPlayerEffect;
    auto* identity = EntityManager().Find<Component::Identity>(fighter);
    auto* transform = EntityManager().Find<Component::Space::TransformComponent>(fighter);
    // A missing piece means no initial effect for good, since the caller tags the fighter all the
    // same.
    if (!effect || !identity || !transform)
        return;

    CreateEffect(PostUpdateCommands(), GetEffectArchetype(),
                 {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(effect),
                  .InheritTransform = effect->InheritTransform,
                  .Aim = fighter,
                  .Caster = fighter,
                  .Subject = identity->CreateSubject(fighter)},
                 *transform);
}

}
