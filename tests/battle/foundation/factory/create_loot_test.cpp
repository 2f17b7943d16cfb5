/*
 * Checks loot placed on the map and the snapshot size of several things the factories make. The
 * first test preloads items and their loot configs, places each loot and compares its minimap
 * tags, sleep radius and position, then makes sure that a config without an item adds no entity.
 * The second passes creating functions to a measuring helper, which calls them with a manager of
 * its own.
 */
#include "battle/foundation/factory/create_loot.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/factory/create_death_zone.h"
#include "battle/foundation/factory/create_spoiler.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_spawn_data.h"
#include "config/loot/loot_config.h"
#include "engine/base/error.h"
#include "tests/support/packets.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Component::Actor::TagActorVisibleOnMinimap;
using Component::Actor::TagAlwaysVisibleOnMinimap;
using Lib::Engine::ECS::Archetype;
using Lib::Engine::ECS::Disabled;
using Lib::Engine::ECS::EntityManager;

namespace
{

// Item and loot config point at each other, as Cap and CapLoot do. "Nothing" has no item, which
// makes it the failing case.
const std::map<std::string, std::string> files{
    {"Cap.asset", R"({ "$type": "HeadItemConfig", "_lootConfig": "Preloaded/CapLoot" })"},
    {"CapLoot.asset", R"({ "$type": "LootConfig", "_itemConfig": "Preloaded/Cap", "IsAlwaysVisibleOnMinimap": true })"},
    {"Helmet.asset", R"({ "$type": "HeadItemConfig", "_lootConfig": "Preloaded/HelmetLoot" })"},
    {"HelmetLoot.asset", R"({ "$type": "LootConfig", "_itemConfig": "Preloaded/Helmet", "IsVisibleOnMinimap": true })"},
    {"Crown.asset", R"({ "$type": "HeadItemConfig", "_lootConfig": "Preloaded/CrownLoot" })"},
    {"CrownLoot.asset", R"({ "$type": "LootConfig", "_itemConfig": "Preloaded/Crown", "IsVisibleOnMinimap": true,
        "IsAlwaysVisibleOnMinimap": true })"},
    {"Nothing.asset", R"({ "$type": "LootConfig" })"},
};

// Placing loot takes a resource id rather than the config, so the id is derived from the preloaded
// object.
ResourceId<Configs::LootConfig> LootAt(const char* name)
{
    return ResourceId<Configs::LootConfig>::GetId(Preload::Resources().FindAtPath<Configs::LootConfig>(name));
}

}

TEST(PlacedLoot, IsOnMinimapsAsItsItemSays)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload(files);
    EntityManager entities;
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);

    struct
    {
        const char* Loot;
        bool IsVisible, IsAlwaysVisible;
        // CapLoot is flagged only as always visible, and without IsVisibleOnMinimap that gives no
        // tag and leaves the radius at 25. With both flags, CrownLoot gets 600.
        float SleepRadius;
    } cases[] = {{"CapLoot", false, false, 25}, {"HelmetLoot", true, false, 40}, {"CrownLoot", true, true, 600}};
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Loot);
        auto loot = CreateStaticLoot(entities, identities, LootAt(c.Loot), {10, 5, 20}, 1, 2).Entity;
        EXPECT_EQ(entities.Has<TagActorVisibleOnMinimap>(loot), c.IsVisible);
        EXPECT_EQ(entities.Has<TagAlwaysVisibleOnMinimap>(loot), c.IsAlwaysVisible);
        EXPECT_EQ(entities.Get<SleepRadius>(loot).Radius, c.SleepRadius);
        // The place is given in three dimensions and kept in two: {10, 5, 20} becomes (10, 20),
        // dropping the middle number.
        EXPECT_EQ(entities.Get<Space::TransformComponent>(loot).Position, Vector2(10, 20));
        // Unlike the actors made from configs, placed loot is active from the start.
        EXPECT_FALSE(entities.Has<Disabled>(loot));
    }

    // Loot from the rows above is still in the manager, so the check is for an unchanged count,
    // not for 0.
    auto count = entities.EntityCount();
    EXPECT_THROW(CreateStaticLoot(entities, identities, LootAt("Nothing"), {}, 0, 1), Lib::Engine::NullReferenceError);
    EXPECT_EQ(entities.EntityCount(), count);
}

// Clients are sent no more than they need to show a thing.
TEST(Records, HaveTheirSize)
{
    using namespace Lib::Engine::ECS::Serialization;

    RegisterBattleComponents();
    auto& types = ReplicatedBattleTypes();
    // Accepts each replicated type, so the sizes below cover all that such an entity can send.
    ComponentTypePredicate all(types, [](auto) { return true; });
    // The lambdas in the table hold this by reference, so it has to live until the last of them
    // has run.
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);

    struct
    {
        const char* What;
        std::function<Entity(EntityManager&)> Create;
        std::size_t Size;
    } cases[] = {
        {"dropped loot", [&](auto& entities) { return CreateLoot(entities, identities, {}).Entity; }, 25},
        {"death zone", [](auto& entities) { return CreateDeathZone(entities, 0, nullptr, {}, {}, 500, 300); }, 34},
        {"spoiler", [&](auto& entities) { return CreateSpoiler(entities, identities, {}, {}, {}); }, 19},
        {"static data",
         [](auto& entities) {
             CreateServerStaticData(entities, {}, {});
             // clients don't get the tag, and only one entity may have it
             auto data = entities.template SingletonEntity<TagServerStaticData>();
             // The entity is looked up before this line because the lookup goes by the tag being
             // removed.
             entities.template Remove<TagServerStaticData>(data);
             return data;
         },
         13},
    };
    for (auto& c : cases)
        EXPECT_EQ(Tests::RecordSize(types, all, c.Create), c.Size) << c.What;
}
