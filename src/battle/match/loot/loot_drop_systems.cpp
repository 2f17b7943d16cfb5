#include "battle/match/loot/loot_drop_systems.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_category.h"
#include "battle/match/loot/loot_drop_components.h"
#include "battle/match/loot/loot_position_setter.h"
#include "battle/match/loot/loot_spawn_system.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "config/loot/player_loot_drop_table.h"
#include "config/scenarios/death_zone_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Server::Component::Loot;
using App::Settings::AppSettings;
using Component::Identity;
using Component::DeathZone::DeathZone;
using Component::Space::TransformComponent;
using Events::Payload::DeathEvent;
using Server::Component::BotIdComponent;

static const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

void UpdateLootCategorySystem::OnCreate()
{
    EntityManager().Add<LootCategory>(EntityManager().CreateEntity());
    RequireSingleton<DeathZone>();
    RequireSingleton<LootCategory>();
}

void UpdateLootCategorySystem::OnUpdate()
{
    EntityManager().SetSingleton(
        LootCategory{LootCategoryOfStage(EntityManager().GetSingleton<DeathZone>().CurrentIteration)});
}

void LootDropSystem::OnCreate()
{
    RequireSingleton<LootCategory>();
    _lootSpawnSystem = &Lib::Engine::Deref(World().FindSystem<LootSpawnSystem>());
    _deaths = MakeQuery().All<DeathEvent>();
}

void LootDropSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _deaths.ForEach([&](DeathEvent& death) {
        auto dead = death.Subject;
        if (auto* container = entities.Find<LootContainer>(dead))
        {
            auto* table = container->LootDropTableId.Resource();
            if (!table)
                return;
            DropFromContainer(dead, IsKilledByHuman(dead) ? _dropManager.ProcessDropOverrideForTable(*table) : *table);
        }
        if (entities.Has<Component::Inventory::EquippedItems>(dead))
            DropFromFighter(dead);
    });
}

// by his own hand: the kills of his summons don't count
bool LootDropSystem::IsKilledByHuman(Entity dead)
{
    auto& entities = EntityManager();
    auto* last = entities.Find<Component::Stats::LastActingOnMe>(dead);
    return last && entities.Has<Component::Snapshot::TagPlayer>(last->Value) &&
           !entities.Has<BotIdComponent>(last->Value) && !entities.Has<Server::Component::TagDummy>(last->Value);
}

void LootDropSystem::DropFromContainer(Entity dead, Configs::LootDropTable& table)
{
    if (AppSettings::ShouldUseMobDroptablesOverride() && AppSettings::MobDroptablesOverrideDropAllPossibleLoot)
        table.SetAllPossibleLootToDrop();
    else
        table.CalculateDrop(Category());
    table.GetDropWithLevel(_drop);
    Scatter(dead);
}

void LootDropSystem::DropFromFighter(Entity dead)
{
    bool isBot = EntityManager().Has<BotIdComponent>(dead);
    if (auto* table = IsKilledByHuman(dead) ? _dropManager.ProcessDropOverrideForPlayer(isBot) : nullptr)
    {
        table->CalculateDrop(Category());
        table->GetDropWithLevel(_drop);
    }
    else
        Game().PlayerConfig.PlayerLootDropTable->RollPlayerDrop(EntityManager(), dead, Category(), _drop);
    Scatter(dead);
}

void LootDropSystem::Scatter(Entity dead)
{
    auto origin = LootSpawnSystem::OriginOf(EntityManager(), dead);
    auto positions =
        _lootPositionSetter.GetLootDropPositions(_drop.size(), EntityManager().Get<TransformComponent>(dead).Position);
    for (std::size_t i = 0; i < _drop.size(); ++i)
    {
        auto& [id, level, model, color] = _drop[i];
        _lootSpawnSystem->SpawnLoot({id, positions[i], origin, level, model, color}, dead, true);
    }
    _drop.clear();
}

std::uint32_t LootDropSystem::Category() { return EntityManager().GetSingleton<LootCategory>().Value; }

void OnDeathEffectSystem::OnCreate() { _deaths = MakeQuery().All<DeathEvent>(); }

void OnDeathEffectSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _deaths.ForEach([&](DeathEvent& death) {
        auto dead = death.Subject;
        auto* effect = entities.Find<OnDeathEffect>(dead);
        auto* identity = entities.Find<Identity>(dead);
        auto* transform = entities.Find<TransformComponent>(dead);
        if (!effect || !effect->OnDeathEffectConfig.Resource() || !identity || !transform)
            return;
        CreateEffect(PostUpdateCommands(), GetEffectArchetype(),
                     {.EffectConfig = effect->OnDeathEffectConfig,
                      .Aim = dead,
                      .Caster = dead,
                      .Subject = identity->CreateSubject(dead)},
                     *transform);
    });
}

}
