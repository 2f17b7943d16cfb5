#include "tests/support/rehearsal/battle_sight.h"

#include "battle/actors/monster_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "client/battle/facade/battle_facade.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"

namespace Rehearsal
{

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Impl::Client::Component::TagDataFromServer;
using Lib::Engine::Clock;

// longer than a few lost snapshots
static constexpr double MemorySeconds = 0.5;

static BattleSight::Kind KindOf(const ECS::EntityManager& entities, Entity data)
{
    using enum BattleSight::Kind;
    if (entities.Has<Snapshot::TagPlayer>(data))
        return Fighter;
    if (entities.Has<Loot::LootComponent>(data))
        return Loot;
    auto* actor = entities.Find<Actor::ActorIdComponent>(data);
    if (!actor)
        return Other;

    auto& types = actor->Value.Resource()->GetArchetype();
    if (types.Has(ECS::ComponentTypeOf<Mob::TagChest>()))
        return Chest;
    // one that is captured takes his side, and its snapshots don't tell
    auto* monster = dynamic_cast<const Impl::Shared::Configs::Actor::MonsterConfig*>(actor->Value.Resource());
    return monster && !monster->CaptureParams.IsCapturable ? Monster : Other;
}

void BattleSight::Look()
{
    auto* facade = App::Client::Battle::BattleFacade::Find();
    auto* world = facade ? facade->BattleScope().World() : nullptr;
    _isInBattle = world != nullptr;
    if (!world)
        return _things.clear();

    auto& entities = world->EntityManager();
    const ECS::Query told = entities.MakeQuery().All<TagDataFromServer, Identity, Space::TransformComponent>();
    told.ForEach([&](Entity data, Identity& identity, Space::TransformComponent& transform) {
        auto* team = entities.Find<Teams::TeamId>(data);
        auto* health = entities.Find<Stats::Health>(data);
        _things[identity.Value] = {.Identity = identity.Value,
                                   .Kind = KindOf(entities, data),
                                   .Position = transform.Position,
                                   .Team = team ? std::optional(team->Id) : std::nullopt,
                                   .IsAlive = health && health->Value > 0 && !entities.Has<Stats::TagDead>(data),
                                   .IsAstral = entities.Has<Stats::InAstralWorld>(data),
                                   .Health = health ? health->Value : 0,
                                   .SeenAt = Clock::Now()};
        if (entities.Has<Snapshot::TagMainPlayer>(data))
            _own = identity.Value;
    });
    if (auto* zone = entities.FindSingleton<DeathZone::DeathZone>())
        _safeCentre = zone->NextPosition;
    std::erase_if(_things, [](auto& entry) { return Clock::Now() - entry.second.SeenAt > MemorySeconds; });
}

bool BattleSight::HasNews() const
{
    return std::ranges::any_of(_things, [](auto& entry) { return entry.second.SeenAt == Clock::Now(); });
}

const BattleSight::Thing* BattleSight::Find(std::uint32_t identity) const
{
    auto found = _things.find(identity);
    return found == _things.end() ? nullptr : &found->second;
}

const BattleSight::Thing* BattleSight::Nearest(Lib::Engine::FunctionRef<bool(const Thing&)> fits) const
{
    auto* own = Own();
    if (!own)
        return nullptr;

    const Thing* nearest = nullptr;
    for (auto& [identity, thing] : _things)
        if (fits(thing) && (!nearest || glm::distance(thing.Position, own->Position) <
                                            glm::distance(nearest->Position, own->Position)))
            nearest = &thing;
    return nearest;
}

bool BattleSight::IsEnemy(const Thing& thing) const
{
    auto* own = Own();
    if (!own || &thing == own || !thing.IsAlive || thing.IsAstral || thing.Kind == Kind::Other)
        return false;
    return !thing.Team || thing.Team != own->Team;
}

}
