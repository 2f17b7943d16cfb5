/*
 * Puts a stage on the ground between losing all health and dying. An actor who falls changes
 * TagAlive for TagKnockedDown and carries KnockedDownEvent, by which the next system finds those
 * who must drop items. A RaiseCountdownTimer on the fallen fighter then measures how long help has
 * been near, and ends in TagAlive again or in a failed attempt. Whoever is still down and has no
 * hope left loses TagKnockedDown, and a DeathEvent is fired for him. The systems share no data but
 * these components, so their order is what makes a tick consistent.
 */
#include "battle/match/deaths/knock_down_systems.h"

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "battle/match/loot/dropped_item.h"
#include "battle/match/loot/loot_position_setter.h"
#include "battle/match/loot/loot_spawn_system.h"
#include "config/battle_rules/team_config.h"
#include "config/battle_rules/teammate_knock_down_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/checked.h"
#include "engine/base/date_time.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Identity;
using Component::DeathZone::DeathZone;
using Component::Inventory::EquippedItems;
using Component::Snapshot::TagBattleWin;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Component::Teams::TeamId;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;
using Lib::Engine::Deref;

// a raised fighter has this part of his health
static constexpr std::int32_t RaisedHealthDivisor = 5;

void KnockDownSystem::OnCreate()
{
    _standing = MakeQuery().All<TagAlive, Health>().None<TagBattleWin>();
    _justKnockedDown = MakeQuery().All<KnockedDownEvent>();
}

void KnockDownSystem::OnUpdate()
{
    // Last tick's events go at once, not through the command buffer, and before new ones are
    // queued. So each event lasts from one update of this system to the next.
    EntityManager().Remove<KnockedDownEvent>(_justKnockedDown);

    _standing.ForEach([&](Entity actor, TagAlive& alive, Health& health) {
        // Zero health is enough to fall. TagInstantDeath fells an actor at whatever health he has
        // left.
        if (health.Value > 0 && !EntityManager().Has<TagInstantDeath>(actor))
            return;
        auto& commands = PostUpdateCommands();
        commands.Remove<TagAlive>(actor);
        // SkipDeadTag moves over to the new tag because TagAlive goes away here, and
        // KnockDownDeathTriggerSystem needs the flag when the actor finally dies.
        commands.Add(actor, TagKnockedDown{alive.SkipDeadTag});
        commands.Add<KnockedDownEvent>(actor);
    });
}

void KnockDownDropSystem::OnCreate()
{
    _lootSpawnSystem = &Deref(World().FindSystem<LootSpawnSystem>());
    _fallen = MakeQuery().All<TagPlayer, KnockedDownEvent, EquippedItems, TransformComponent>().None<TagBattleWin>();
}

void KnockDownDropSystem::OnUpdate()
{
    _fallen.ForEach([&](Entity fighter, EquippedItems& items) {
        bool hasLostAny = false;
        // The braced list copies the three slots before the first Replace, so changing the items
        // inside the loop doesn't disturb what it goes through.
        for (auto worn : {items.Ring, items.ActiveWeapon(), items.Wings})
        {
            auto* item = worn.ItemConfig.Resource();
            // An empty slot has no config, and a default item stays with its wearer.
            if (!item || Configs::ItemsConfig::IsDefaultItem(*item))
                continue;
            if (auto dropped = items.Replace(Configs::ItemsConfig::GetDefaultReplacement(*item), 1, nullptr, nullptr))
            {
                _lootSpawnSystem->DropItem(fighter, *dropped, _lootPositionSetter);
                hasLostAny = true;
            }
        }
        // Without a real loss neither the stats nor the inventory need another look, so a fighter
        // in default items leaves both untouched.
        if (!hasLostAny)
            return;
        PostUpdateCommands().Remove<TagStatsAreUpdated>(fighter);
        _consumersHolder.UpdateInventoryByPlayerEntity(fighter);
    });
}

KnockDownRaiseSystem::KnockDownRaiseSystem()
{
    // Read once, when the system is made. The config must be there by then, and values changed
    // later have no effect on this battle.
    auto& config = Deref(Configs::GameConfigProvider::Instance().GetGameConfig().TeamConfig->TeammateKnockDownConfig());
    _raiseRadius = config.RaiseRadius;
    _raiseCountdownLength = config.RaiseTime;
}

void KnockDownRaiseSystem::OnCreate()
{
    RequireSingleton<DeathZone>();
    // fighters only: a captured monster has a team too
    _fallen = MakeQuery().All<TagPlayer, TagKnockedDown, Identity, TransformComponent, Health>().None<TagBattleWin>();
    _raisers = MakeQuery().All<TagPlayer, TagAlive, TransformComponent, Identity>().None<TagBattleWin>();
    _finishedAttempts = MakeQuery().All<RaiseAttemptFinishedEvent>();

    _spatialBucketSystem = &Deref(World().FindSystem<SpatialBucketSystem>());
    // FindRaiser searches the buckets by this same query, so the group has to be registered before
    // the first update.
    _spatialBucketSystem->RegisterGroups({_raisers});
}

void KnockDownRaiseSystem::OnUpdate()
{
    // The result of an attempt can be read until this system's next update, and is cleared before
    // new results are queued.
    EntityManager().Remove<RaiseAttemptFinishedEvent>(_finishedAttempts);

    float now = EntityManager().GetSingleton<Component::Timer::ServerTime>().Time;
    _fallen.ForEach([&](Entity fallen) {
        auto raiser = FindRaiser(fallen);
        auto* countdown = EntityManager().Find<RaiseCountdownTimer>(fallen);
        // The first tick with a teammate near only notes the time and who he is. The raise itself
        // can come in a later tick at the earliest.
        if (!countdown)
        {
            if (raiser != Entity::Null)
                PostUpdateCommands().Add(fallen, RaiseCountdownTimer{raiser, now});
            return;
        }

        float duration = now - countdown->CounterStartup;
        // Absence is tested before the time, so an attempt fails if nobody is near in the very
        // tick that would complete it, and the next one starts from zero. Teammates may take
        // turns, as any of them keeps the countdown going. If the length were 3 and the start 10,
        // a tick at 12.5 would wait and one at 13 would raise.
        if (raiser == Entity::Null)
            FinishAttempt(fallen, false, duration);
        else if (duration >= _raiseCountdownLength)
            Raise(fallen);
    });
}

Entity KnockDownRaiseSystem::FindRaiser(Entity fallen)
{
    // the buckets are a tick old: they still hold those who have just fallen
    _near.clear();
    _spatialBucketSystem->FindInRadius(_raisers, fallen, _raiseRadius, _near, [&](Entity other) {
        return _raisers.Contains(other) && !IsEnemies(EntityManager(), fallen, other);
    });
    // Takes the first one found, without comparing distances.
    return _near.empty() ? Entity::Null : _near.front();
}

void KnockDownRaiseSystem::Raise(Entity fallen)
{
    auto& commands = PostUpdateCommands();
    // With a HealthMax of 1000 he gets up with 200. Without new health KnockDownSystem would fell
    // him again in its next update.
    commands.Set(fallen, Health{EntityManager().Get<HealthMax>(fallen).Value / RaisedHealthDivisor});
    commands.Add<TagAlive>(fallen);
    commands.Remove<TagKnockedDown>(fallen);
    // or he would fall again at once
    commands.Remove<TagInstantDeath>(fallen);
    // Reports the configured length and not the time measured, which may be a little longer
    // because ticks rarely hit it exactly.
    FinishAttempt(fallen, true, _raiseCountdownLength);
}

// Needs a RaiseCountdownTimer on the fallen fighter, since the raiser is read from it. That is
// whoever was found when the countdown began, even if another teammate has stood there since.
void KnockDownRaiseSystem::FinishAttempt(Entity fallen, bool isSuccessful, float duration)
{
    auto raiser = EntityManager().Get<RaiseCountdownTimer>(fallen).Raiser;
    PostUpdateCommands().Add(fallen, RaiseAttemptFinishedEvent{isSuccessful, raiser, duration});
    PostUpdateCommands().Remove<RaiseCountdownTimer>(fallen);
}

void KnockDownDeathTriggerSystem::OnCreate()
{
    // IsLost fetches the DeathZone singleton without asking whether there is one.
    RequireSingleton<DeathZone>();
    _standing = MakeQuery().All<TagPlayer, TagAlive, TeamId, Identity>();
    // Not limited to TagPlayer, so that other actors who were knocked down can die here too.
    _fallen = MakeQuery().All<TagKnockedDown, TeamId, TransformComponent, Identity>();
    _eventGenerator = &Deref(World().FindSystem<EventComponentSystem>());
}

void KnockDownDeathTriggerSystem::OnUpdate()
{
    _fallen.ForEach([&](Entity fallen, TagKnockedDown& knockedDown, TeamId& team, TransformComponent& transform,
                        Identity& identity) {
        if (!IsLost(fallen, team.Id, transform.Position))
            return;
        // Without the tag he drops out of _fallen, so his death is handled once.
        PostUpdateCommands().Remove<TagKnockedDown>(fallen);
        // The flag only keeps TagDead away. The DeathEvent below is fired in either case.
        if (!knockedDown.SkipDeadTag)
            PostUpdateCommands().Add(fallen, TagDead{Lib::Engine::DateTime::UtcNow().Ticks()});
        _eventGenerator->FireEvent(Events::Payload::DeathEvent{identity.Value, fallen}, transform.Position,
                                   EventClientImportance::NotImportant);
    });
}

// Tries three reasons in turn: he is no fighter, the zone has him, or his team has nobody
// standing. The first means that a monster never waits on the ground for help. In the zone an
// attempt that has just failed no longer protects him, because KnockDownRaiseSystem has already
// removed its timer.
bool KnockDownDeathTriggerSystem::IsLost(Entity fallen, std::int32_t team, Vector2 position)
{
    auto& entities = EntityManager();
    if (!entities.Has<TagPlayer>(fallen))
        return true;

    // in the zone only a raise that has begun keeps him
    if (entities.GetSingleton<DeathZone>().Contains(position) && !entities.Has<RaiseCountdownTimer>(fallen))
        return true;

    // Distance doesn't matter here: one standing teammate anywhere keeps the fallen waiting.
    // Fighters on the ground don't count, so when the last of three falls, no one is left for any
    // of them and all three are lost.
    bool hasStandingMate = false;
    _standing.ForEach([&](TeamId& other) { hasStandingMate |= other.Id == team; });
    return !hasStandingMate;
}

}
