/*
 * Keeps a record for each bot of what he perceives: his own weapon, the death zone, and the mobs,
 * loot, players, airdrop, boss and mates around him. In each tick the time slicing hands a tenth
 * of the bots to Refill. It writes position and zone first, since the later steps measure against
 * them, then looks at mobs, loot and players, and ranks the enemies from what those steps found.
 * Between refills a blackboard keeps its old values, so what it names may since have moved, died
 * or gone.
 */
#include "bots/perception/bot_blackboard_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "bots/abilities/bot_abilities.h"
#include "bots/perception/bot_system_group.h"
#include "bots/perception/bot_team_systems.h"
#include "bots/perception/map_watch_systems.h"
#include "bots/squads/bot_commander.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/weapon_config.h"
#include "config/bots/bot_preferences.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "config/scenarios/death_zone_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Actor;
using namespace Component::Stats;
using namespace Server::Bots;
using Component::Inventory::EquippedItems;
using Component::Motion::Status::InvisibilityStatus;
using Component::Space::TransformComponent;
using Lib::Engine::Deref;
using Zone = Component::DeathZone::DeathZone;

// in units
static constexpr float LeastPriorityRadius = 5;
static constexpr float TeammatesRadius = 10;

// for crowds, so that a blackboard's lists don't grow in the middle of a battle
static constexpr std::size_t ListCapacity = 32;

static float ProgressOf(const Zone& zone)
{
    auto& config = *Configs::GameConfigProvider::Instance().GetGameConfig().DeathZone;
    // Past the last stage there is nothing left to sum. With StatesCount() at 4, iteration 4 still
    // walks stages 0 to 3, while iteration 5 returns 1 and never reaches the loop.
    if (zone.CurrentIteration > config.StatesCount())
        return 1;

    float passed = zone.CurrentTimerTimeLeft;
    // Adds the stages before the current one, each with its pause and its change: iteration 2 adds
    // stages 0 and 1, iteration 0 adds nothing.
    for (std::int32_t stage = 0; stage < zone.CurrentIteration; ++stage)
        passed += config.GetDeathZoneStage(stage).PauseTime + config.GetDeathZoneStage(stage).ChangeTime;
    return passed / config.OverallTime;
}

static Entity NearestOf(std::span<const BotMapEntitiesSystem::ActorWithInfo> actors, Vector2 place)
{
    // The distance is the key of the comparison, and no radius limits it. Of several at the same
    // distance the first in the list wins; an empty list gives end(), which becomes Entity::Null.
    auto nearest =
        std::ranges::min_element(actors, {}, [&](auto& actor) { return glm::distance(actor.Position, place); });
    return nearest == actors.end() ? Entity::Null : nearest->Actor;
}

static void KeepNearer(BotBlackboard::Actor& nearest, const ActorWithData& actor)
{
    // The first record is taken at any distance, a later one only if it is strictly nearer, so the
    // first found wins a tie. The record is copied, so the list it came from may grow afterwards.
    if (!nearest || actor.DistanceToBot < nearest->DistanceToBot)
        nearest = actor;
}

// The field for which this loot competes; none where it is of no use to the wearer.
static Entity* FieldOf(BotBlackboard& board, const Component::Loot::LootComponent& loot, const EquippedItems& worn)
{
    // A config that can't be found makes the item null. Both casts below then give null too, and
    // the loot competes for no field.
    auto* config = loot.ConfigId.Resource();
    auto* item = config ? config->ItemConfig : nullptr;
    if (auto* gear = dynamic_cast<const Configs::AWearableItemConfig*>(item))
    {
        // Gear counts only if it beats what the bot wears now, at the level of this very piece of
        // loot. Consumables have no such test.
        if (!worn.IsBetter(gear, loot.Level))
            return nullptr;
        return gear->ItemSlot() == Configs::ItemSlot::Weapon ? &board.NearestBetterWeapon
                                                             : &board.NearestBetterEquipment;
    }

    auto* consumable = dynamic_cast<const Configs::AConsumableConfig*>(item);
    if (!consumable)
        return nullptr;

    // A consumable without an ability has no tags. Unless its family is Heal, it ends up among the
    // other consumables.
    auto hasTag = [ability = consumable->AbilityConfig.Config()](Configs::AbilityTag tag) {
        return ability && Configs::AbilityTagExtensions::IsIntersecting(ability->AbilityTags, tag);
    };
    // Healing is asked first, so an ability with both the Heal and the Movement tag competes as a
    // heal and not as a movement consumable.
    if (consumable->ConsumableFamily == Configs::Consumables::ConsumableFamily::Heal ||
        hasTag(Configs::AbilityTag::Heal))
        return &board.NearestHealConsumable;
    return hasTag(Configs::AbilityTag::Movement) ? &board.NearestMovementConsumable : &board.NearestOtherConsumable;
}

// SeeMobs reads the lists of PreyMobsSystem, so that system has to run earlier in the tick.
void BotBlackboardSystem::Declare(ECS::SystemSchedule& runs) { runs.In<BotSystemGroup>().After<PreyMobsSystem>(); }

void BotBlackboardSystem::OnCreate()
{
    using Server::Component::BotIdComponent;
    using Server::Component::TagDummy;

    _botSystemTimeSlicing = &Deref(World().FindSystem<BotSystemTimeSlicing>());
    _spatialBucketSystem = &Deref(World().FindSystem<SpatialBucketSystem>());
    _preyMobsSystem = &Deref(World().FindSystem<PreyMobsSystem>());
    _botMapEntitiesSystem = &Deref(World().FindSystem<BotMapEntitiesSystem>());
    _botAbilitiesSystem = &Deref(World().FindSystem<BotAbilitiesSystem>());
    // These two may be missing and are then left null, which SeeTeam checks. They are looked up
    // just once, so they must be in the world before this system is created.
    _botCommanderSystem = World().FindSystem<BotCommanderSystem>();
    _botTeamsSystem = World().FindSystem<BotTeamsSystem>();

    auto& settings = EntityManager().GetSingleton<ServerGlobalSettingsComponent>().Shared;
    _smallRadius = settings.InterestRadius;
    _bigRadius = settings.MinimapInterestRadius;
    _maxRadius = settings.MaxRadius();

    // The base of the groups for players and mobs: alive, with a place, neither invisible nor in
    // the astral world. Whoever gains one of these statuses drops out of the searches without a
    // test in the filters.
    auto present = [&] {
        return MakeQuery().All<TagAlive, TransformComponent>().None<InvisibilityStatus, InAstralWorld>();
    };
    _botGroup = BotSystemsSharedData::BOT_COMPONENTS(MakeQuery());
    _playerGroup = present().All<Component::Identity, TagWinnablePlayer>().None<TagDummy>();
    _humanPlayerGroup = present().All<Component::Identity, TagWinnablePlayer>().None<BotIdComponent>();
    _mobGroup = present().All<ActorIdComponent>();
    _miniBossGroup = present().All<ActorIdComponent, TagActorVisibleOnMinimap>().None<TagAlwaysVisibleOnBattleMap>();
    _lootGroup = MakeQuery().All<TransformComponent, Component::Loot::LootComponent>();
    // The groups that the radius searches below are given. A new group that is to be searched by
    // radius belongs in this list too; _botGroup is only walked by the time slicing.
    _spatialBucketSystem->RegisterGroups({_playerGroup, _humanPlayerGroup, _mobGroup, _miniBossGroup, _lootGroup});
    _found.reserve(4 * ListCapacity);
    // Refill reads the zone without asking whether there is one.
    RequireSingleton<Zone>();
}

BotBlackboard& BotBlackboardSystem::GetBlackboard(Entity bot)
{
    // Makes the blackboard on the first request, whoever asks, so a caller may get one that Refill
    // has not yet touched. References stay good while other bots are added, because an
    // unordered_map doesn't move its elements when it grows.
    auto [entry, isNew] = _botToBlackboard.try_emplace(bot);
    if (isNew)
    {
        entry->second.VisiblePlayersNear.reserve(ListCapacity);
        entry->second.PreyingMobs.reserve(ListCapacity);
    }
    return entry->second;
}

void BotBlackboardSystem::OnUpdate()
{
    _botSystemTimeSlicing->ForEachOfSlice(_botGroup, [&](Entity bot) { Refill(bot, GetBlackboard(bot)); });
}

void BotBlackboardSystem::Refill(Entity bot, BotBlackboard& board)
{
    auto& entities = EntityManager();
    auto* weapon = entities.Get<EquippedItems>(bot).ActiveWeaponConfig();
    // An empty hand counts as grade 0 and damage 0.
    board.BotWeaponGrade = weapon ? weapon->Grade : 0;
    board.BotWeaponAverageDamage = weapon ? weapon->GetAverageDamage() : 0;
    board.BotPosition = entities.Get<TransformComponent>(bot).Position;

    // A copy of the zone goes onto the board, and the reference points to that copy.
    // NotInsideDeathZone therefore measures against the zone as it was at this refill.
    auto& zone = board.DeathZone = entities.GetSingleton<Zone>();
    // Positive inside the safe circle, negative outside: with a radius of 100, a bot 30 from the
    // centre gets 70, and one 120 from it gets -20.
    board.DistanceToDeathZone = zone.CurrentRadius - glm::distance(zone.CurrentPosition, board.BotPosition);
    board.TimePercentPassedFromBattleStart = ProgressOf(zone);

    SeeMobs(bot, board);
    SeeLoot(bot, board);
    SeePlayers(bot, board);
    board.NearestAirDrop = NearestOf(_botMapEntitiesSystem->Airdrops, board.BotPosition);
    board.NearestBoss = NearestOf(_botMapEntitiesSystem->Bosses, board.BotPosition);
    // Needs the results of SeeMobs and SeePlayers from this same refill; called earlier, it would
    // rank the enemies of the last one.
    RankEnemies(bot, board);
    // No filter is given, so a human teammate counts as well. The bot can't find himself, since
    // the group leaves out those with a BotIdComponent.
    board.NearestHumanPlayer = _spatialBucketSystem->FindClosestInRadius(_humanPlayerGroup, bot, _maxRadius);
    SeeTeam(bot, board);
}

BotBlackboard::Actor BotBlackboardSystem::RecordOf(Entity actor, const BotBlackboard& board)
{
    // A search that finds nobody gives Null, which becomes an empty record here, so callers can
    // pass its result straight on.
    if (actor == Entity::Null)
        return {};
    return ActorWithData(actor, EntityManager(), board.BotPosition);
}

// in the safe circle
bool BotBlackboardSystem::NotInsideDeathZone(const BotBlackboard& board, Entity entity)
{
    // True means within the circle that is still safe. An entity exactly on its edge is already
    // outside. The entity must have a transform.
    auto place = EntityManager().Get<TransformComponent>(entity).Position;
    return glm::distance(place, board.DeathZone.CurrentPosition) < board.DeathZone.CurrentRadius;
}

void BotBlackboardSystem::SeeMobs(Entity bot, BotBlackboard& board)
{
    auto& entities = EntityManager();
    // Mobs outside the safe circle are passed over, so that a bot isn't drawn out of it by them.
    auto isGame = [&](Entity mob) { return NotInsideDeathZone(board, mob) && IsEnemies(entities, bot, mob); };
    board.NearestMob = RecordOf(_spatialBucketSystem->FindClosestInRadius(_mobGroup, bot, _smallRadius, isGame), board);
    board.NearestMiniBoss =
        RecordOf(_spatialBucketSystem->FindClosestInRadius(_miniBossGroup, bot, _bigRadius, isGame), board);

    board.NearestPreyingMob.reset();
    board.NearestPreyingMiniBoss.reset();
    board.PreyingMobs.clear();
    for (auto mob : _preyMobsSystem->GetPreyingMobsOnTarget(bot))
    {
        // The reference is good only until the next emplace_back, which may move the list.
        // KeepNearer copies the record at once.
        auto& record = board.PreyingMobs.emplace_back(mob, entities, board.BotPosition);
        KeepNearer(board.NearestPreyingMob, record);
        if (entities.Has<TagActorVisibleOnMinimap>(mob) && !entities.Has<TagAlwaysVisibleOnMinimap>(mob))
            KeepNearer(board.NearestPreyingMiniBoss, record);
    }
}

void BotBlackboardSystem::SeeLoot(Entity bot, BotBlackboard& board)
{
    auto& entities = EntityManager();
    auto placeOf = [&](Entity loot) { return entities.Get<TransformComponent>(loot).Position; };
    auto distanceTo = [&](Entity loot) { return glm::distance(placeOf(loot), board.BotPosition); };

    // Cleared before the search, as FieldOf hands out pointers to these fields and the loop
    // compares against what they hold.
    board.NearestBetterWeapon = board.NearestBetterEquipment = Entity::Null;
    board.NearestHealConsumable = board.NearestMovementConsumable = board.NearestOtherConsumable = Entity::Null;

    _found.clear();
    _spatialBucketSystem->FindInRadius(_lootGroup, bot, _smallRadius, _found);
    for (auto loot : _found)
    {
        // Loot outside the safe circle or on ground that can't be walked is never offered as a
        // target.
        if (!NotInsideDeathZone(board, loot) || !_bakedGraphProvider.IsTraversable(placeOf(loot)))
            continue;
        auto* nearest =
            FieldOf(board, entities.Get<Component::Loot::LootComponent>(loot), entities.Get<EquippedItems>(bot));
        // An empty field takes the first fitting loot, a filled one only something strictly
        // nearer. The Null test must come first, because distanceTo reads a transform.
        if (nearest && (*nearest == Entity::Null || distanceTo(loot) < distanceTo(*nearest)))
            *nearest = loot;
    }
}

void BotBlackboardSystem::SeePlayers(Entity bot, BotBlackboard& board)
{
    auto& entities = EntityManager();
    auto isVisibleEnemy = [&](Entity other) {
        // The group holds bots too, hence the test against himself. Visibility is asked last, and
        // so only for enemies.
        return other != bot && IsEnemies(entities, bot, other) && _visibility.IsVisible(bot, other);
    };

    // Must be read before the reset below, which would wipe out whom the bot was watching.
    auto previous = board.GetEntityByType(BotTargetType::NearestPlayer);
    board.NearestPlayer.reset();
    board.VisiblePlayersNear.clear();

    _found.clear();
    _spatialBucketSystem->FindInRadius(_playerGroup, bot, _smallRadius, _found, isVisibleEnemy);
    for (auto player : _found)
        KeepNearer(board.NearestPlayer, board.VisiblePlayersNear.emplace_back(player, entities, board.BotPosition));

    // Comes before the wide search, so a player who is still remembered keeps that search from
    // running and turning the bot to somebody else.
    CheckPreviousVisiblePlayer(bot, board, previous);
    // With nobody near or remembered, the wider radius is tried. Whoever is found there becomes
    // the nearest player but doesn't join VisiblePlayersNear.
    if (!board.NearestPlayer)
        board.NearestPlayer =
            RecordOf(_spatialBucketSystem->FindClosestInRadius(_playerGroup, bot, _bigRadius, isVisibleEnemy), board);

    // A player who is merely remembered doesn't renew the time. Otherwise each refill would
    // prolong the memory and the chase would never end.
    if (board.NearestPlayer && _visibility.IsVisible(bot, board.NearestPlayer->Actor))
        board.LastTimeNearestPlayerWasSeen = Time().Elapsed;
}

// For a while he knows where somebody is who has slipped out of sight.
void BotBlackboardSystem::CheckPreviousVisiblePlayer(Entity bot, BotBlackboard& board, Entity previous)
{
    auto& entities = EntityManager();
    // Someone who is no longer alive, has turned invisible or has entered the astral world is
    // forgotten at once. The grace time covers only those who are out of view in some other way.
    if (!entities.Has<TagAlive>(previous) || entities.Has<InvisibilityStatus>(previous) ||
        entities.Has<InAstralWorld>(previous))
        return;

    auto& preferences = Deref(entities.Get<Server::Component::BotPresetComponent>(bot).Preferences.Resource());
    // With 3 seconds of chase and a last sight at 20, he is kept at 22.9 and dropped at 23. A
    // visible player who is nearer still takes precedence.
    if (Time().Elapsed - board.LastTimeNearestPlayerWasSeen < preferences.ChaseInvisiblePlayerSeconds)
        KeepNearer(board.NearestPlayer, {previous, entities, board.BotPosition});
}

void BotBlackboardSystem::RankEnemies(Entity bot, BotBlackboard& board)
{
    auto isWithin = [](const BotBlackboard::Actor& actor, float radius) {
        return actor && actor->DistanceToBot <= radius;
    };

    // The reach never falls below 5 units. With an ability radius of 3, a player 4 away still
    // comes before any mob; at 6 away he yields to a mini-boss within 5, or else to the nearest
    // mob.
    float reach = std::max(_botAbilitiesSystem->GetBotAbilities(bot).CurrentMinAbilityRadius, LeastPriorityRadius);
    if (isWithin(board.NearestPlayer, reach))
        board.NearestPriorityTarget = board.NearestPlayer;
    else if (isWithin(board.NearestMiniBoss, reach))
        board.NearestPriorityTarget = board.NearestMiniBoss;
    else
        board.NearestPriorityTarget = board.NearestMob;

    // The threat goes by the interest radius instead of the reach. A mini-boss counts only if he
    // is among those preying on this bot; failing that, it is the nearest preying mob, or nothing.
    if (isWithin(board.NearestPlayer, _smallRadius))
        board.NearestBiggestThreat = board.NearestPlayer;
    else if (isWithin(board.NearestMiniBoss, _smallRadius) &&
             std::ranges::count(board.PreyingMobs, board.NearestMiniBoss->Actor, &ActorWithData::Actor) > 0)
        board.NearestBiggestThreat = board.NearestMiniBoss;
    else
        board.NearestBiggestThreat = board.NearestPreyingMob;
}

void BotBlackboardSystem::SeeTeam(Entity bot, BotBlackboard& board)
{
    auto& entities = EntityManager();
    auto teamId = entities.Get<Component::Teams::TeamId>(bot).Id;
    if (_botCommanderSystem)
        board.CurrentOrder = _botCommanderSystem->GetBotOrder(teamId, bot);

    // The pointer is renewed at each refill, as a team exists only once its first member is
    // registered. Without one the counts below are left as they were.
    board.Team = _botTeamsSystem ? _botTeamsSystem->GetTeam(teamId) : nullptr;
    if (!board.Team)
        return;

    board.TeammatesAround = 0;
    board.HealthOfTeamMatesNearby = 0;
    for (auto mate : board.Team->Players)
    {
        // A team keeps its fallen members in the list, so a mate may have no transform any more.
        if (mate == bot || !entities.Has<TransformComponent>(mate))
            continue;
        // A mate at exactly 10 units no longer counts. The health is a sum over those nearby, not
        // an average.
        if (ActorWithData seen(mate, entities, board.BotPosition); seen.DistanceToBot < TeammatesRadius)
        {
            ++board.TeammatesAround;
            board.HealthOfTeamMatesNearby += seen.Health;
        }
    }
}

}
