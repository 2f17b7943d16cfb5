#include "battle/actors/chest_config.h"
#include "battle/actors/monster_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/factory/create_death_zone.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/spawn_point_behaviours.h"
#include "battle/match/loot/loot_category.h"
#include "battle/match/spawning/add_spawn_systems.h"
#include "config/battle_rules/chest_spawn_config.h"
#include "config/battle_rules/loot_spawn_config.h"
#include "config/battle_rules/mob_spawn_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/loop/clock.h"
#include "net/battle/protocol/events/notification_events.h"
#include "tests/support/arena.h"
#include "tests/support/level_test.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Api::Protocol::Message::Events;
using namespace Configs::Actor;
using Component::DeathZone::DeathZone;
using Component::Space::TransformComponent;
using Lib::Engine::Format;

// All markers lie on a line from the circle's centre, and are named by how far.
class StageSpawns : public LevelTest, public Server::IPlayerNotificationSender
{
protected:
    static Vector2 At(float distance) { return {600 + distance, 600}; }

    template <class Marker, class Config>
    static Marker& AddMarker(float distance, Config* config)
    {
        auto& marker = *NodeAt(At(distance)).AddComponent<Marker>();
        marker.SpawnBySystem = true;
        marker.SetConfig(config);
        return marker;
    }

    template <class T>
    static std::string PlacesOf(ECS::EntityManager& entities, const char* kind)
    {
        std::string places;
        ECS::Query(entities.MakeQuery().All<T, TransformComponent>().IncludeDisabled())
            .ForEach([&](TransformComponent& place) { places += Format(" {0}{1}", kind, place.Position.x - 600); });
        return places;
    }

    void SendNotificationToPlayer(Entity, const Notification&) override {}
    void SendNotificationToAllPlayers(const Notification& notification) override
    {
        if (auto* monsters = dynamic_cast<const MonsterSpawnEvent*>(&notification))
            Told += Format("{0} {1}", monsters->MonsterCount, monsters->MonsterName);
        else
            Told += dynamic_cast<const TextNotificationEvent&>(notification).MessageKey;
    }

    std::string Told;
};

TEST_F(StageSpawns, FillMarkersInsideTheCircleOncePerStage)
{
    auto& game = Configs::GameConfigProvider::Instance().GetGameConfig();
    for (auto* config : std::initializer_list<Configs::ISpawnConfig*>{&*game.MobSpawnConfig, &*game.ChestSpawnConfig,
                                                                      &*game.LootSpawnConfig})
    {
        config->SpawnTimer = 1;
        config->Radius = 10;
        config->NotificationSettings = {};
        config->SpawnConditions = {{0, 100}, {2, 0}};
        config->IgnoreZoneStages = {0};
    }
    game.MobSpawnConfig->NotificationSettings = {true, 0.5f, "soon"};
    game.ChestSpawnConfig->Duration = game.ChestSpawnConfig->EndSpawnDuration = 1;

    auto* boar = Preload::Resources().FindAtPath<MonsterConfig>("Config/Actors/Boar");
    auto* loot = Preload::Resources().Resources<Configs::LootConfig>().front();
    // 10 is too far from anybody, 30 has two players near, 50 lies on the circle
    for (float distance : {1, 2, 10, 30, 50})
        AddMarker<MonsterSpawnPointBehaviour>(distance, boar);
    AddMarker<MonsterSpawnPointBehaviour>(3, boar).SpawnBySystem = false;
    AddMarker<ChestSpawnPointBehaviour>(4, Preload::Resources().FindAtPath<ChestConfig>("Config/Actors/Chest"));
    // certain ones need no player
    AddMarker<LootSpawnPointBehaviour>(-40, loot).Category = LootCategoryOfStage(1);
    AddMarker<LootSpawnPointBehaviour>(-45, loot).Category = LootCategoryOfStage(99);

    Server::Loot::LootRegistry registry;
    Duels::Arena arena("spawns", 1, [&](Staged::Battle& battle) {
        AddSummonSystems(battle.World, battle.Identities);
        AddStageSpawnSystems(battle.World, *this, registry, battle.Identities, Configs::ScenarioConfig());
    });
    auto& entities = arena.Entities;
    auto& zone = entities.Get<DeathZone>(CreateDeathZone(entities, 0, nullptr, At(0), At(0), 50, 50));
    for (float distance : {0, 30, 31, 55})
        arena.AddFighter(*game.Classes->DefaultClass, At(distance));
    Lib::Engine::RunFrame(0);

    const struct
    {
        int Stage, Ticks;
        std::string Told;
        const char* There;
    } steps[] = {
        {0, 30, "", ""},
        {1, 8, "", ""},
        {1, 1, "soon", ""},
        {1, 7, "", ""},
        {1, 1, "2 " + boar->GetActorNameKeyForRegExp(), " monster1 monster2 preview4 loot-40"},
        {1, 20, "", " monster1 monster2 preview4 chest4 loot-40"},
        {1, 20, "", " monster1 monster2 chest4 loot-40"},
        {99, 30, "soon", " monster1 monster2 chest4 loot-40 loot-45"},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(&step - steps);
        Told.clear();
        zone.CurrentIteration = step.Stage;
        for (int tick = 0; tick < step.Ticks; tick++)
            Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
        EXPECT_EQ(Told, step.Told);
        EXPECT_EQ(PlacesOf<Component::Mob::TagMonster>(entities, "monster") +
                      PlacesOf<Component::Spawn::TagActorPreview>(entities, "preview") +
                      PlacesOf<Component::Mob::TagChest>(entities, "chest") +
                      PlacesOf<Component::Space::TagWorldPositionId>(entities, "loot"),
                  step.There);
    }
}

}
