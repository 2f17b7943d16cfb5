#include "server/tutorial/tutorial_systems.h"

#include "battle/abilities/casting/a_casting_system.h"
#include "battle/abilities/contacts/engine_collider_systems.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/tutorial_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/equip_fighter.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/system_groups.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "config/battle_rules/tutorial_config.h"
#include "config/bots/bot_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop_table.h"
#include "core/logging/debug_logger.h"
#include "core/math/math_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/buffer.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/pooling/object_pool.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "server/world/battle_services.h"
#include "server/world/battle_world.h"

#include <algorithm>
#include <cmath>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Tutorial;
using namespace Component::Inventory;
using namespace Component::Stats;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Lib::Engine::Deref;
using Server::Component::BotIdComponent;
using Server::Component::StageID;

class DeathTriggerSystem;
class EffectSystem;
class KnockDownSystem;

// Carries out the stages of one kind.
template <class TStage>
class ATutorialStageSystem : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.Always(); }

protected:
    static BattleTutorialManager& Manager() { return BattleTutorialManager::Instance(); }

private:
    virtual bool IsStageCompleted(const TStage& stage) = 0;
    virtual void OnStageUpdate(const TStage&) {}
    virtual void OnStageStarted(const TStage&) {}
    virtual void OnStageFinished(const TStage&) {}

    void OnUpdate() final
    {
        auto* stage =
            BattleTutorialManager::InstanceExists() ? Manager().template CurrentStageAsType<TStage>() : nullptr;
        if (!stage)
            return;

        // a script never goes back
        if (std::exchange(_lastStarted, stage) != stage)
            OnStageStarted(*stage);
        OnStageUpdate(*stage);
        if (!IsStageCompleted(*stage))
            return;
        Manager().FinishStage(stage);
        OnStageFinished(*stage);
    }

    const TStage* _lastStarted = nullptr;
};

class TutorialSpawnStageSystem final : public ATutorialStageSystem<SpawnStage>
{
public:
    explicit TutorialSpawnStageSystem(Server::BattleWorld& battle) : _battle(battle) {}

private:
    // farther than this, the pointer leads to them
    static constexpr float AtHand = 7;

    void OnCreate() override
    {
        _aliveEntities = MakeQuery().All<TagAlive, StageID, TransformComponent>().IncludeDisabled();
        _humans = MakeQuery().All<TagPlayer, TransformComponent>().None<BotIdComponent>();
    }

    void OnStageStarted(const SpawnStage& stage) override
    {
        for (auto& point : stage.GetStageSpawnPoints())
            Present(stage, CreateActorAtPosition(EntityManager(), _battle.Services().Identities, point.Position2D(),
                                                 point.Rotation2D, *point.Config));
        for (auto& point : stage.GetBotSpawnPoints())
            Present(stage, SpawnBot(point.MapPosition(), *point.Bot));
    }

    // They appear at their place, and the player may have run past it.
    void OnStageUpdate(const SpawnStage& stage) override
    {
        Manager().TargetPosition.reset();
        _humans.ForEach([&](TransformComponent& human) {
            _aliveEntities.ForEach([&](StageID& owner, TransformComponent& opponent) {
                if (owner.Value == stage.StageEntitiesMarker &&
                    glm::distance(human.Position, opponent.Position) > AtHand)
                    Manager().TargetPosition = opponent.Position;
            });
        });
    }

    void OnStageFinished(const SpawnStage&) override { Manager().TargetPosition.reset(); }

    bool IsStageCompleted(const SpawnStage& stage) override
    {
        bool isAnyAlive = false;
        _aliveEntities.ForEach([&](StageID& owner) { isAnyAlive |= owner.Value == stage.StageEntitiesMarker; });
        return !isAnyAlive;
    }

    void Present(const SpawnStage& stage, Entity opponent)
    {
        EntityManager().Add(opponent, StageID{stage.StageEntitiesMarker});
        auto place = EntityManager().Get<TransformComponent>(opponent).Position;
        if (auto& vfx = Manager().SpawnVfx)
            Lib::Engine::Pooling::ObjectPool::Take(vfx, Lib::Engine::Mathematics::MathExtension::To3D(place),
                                                   Lib::Engine::Quaternion(1, 0, 0, 0), nullptr);
    }

    Entity SpawnBot(Vector2 place, const Configs::BotConfig& config)
    {
        auto id = Lib::Engine::Guid::New();
        auto team = _botTeamIdSequence++;
        auto playerClass = InventoryHelper::GetRandomClass(*config.PlayerClass);
        auto& classConfig = Deref(playerClass.Config());
        auto items = InventoryHelper::GetRandomEquippedItems(
            classConfig, Configs::EquipmentLevels::GetMinLevelEquipment(), config.Armor.Config(), nullptr);
        auto skills = InventoryHelper::GetAlbumByClass(classConfig);

        _battle.AddTutorialBot(id, {"Sigrun", Model::BattleViewType::PlayerType::PlayerFemale}, classConfig, team);
        _battle.RegisterBot(id, skills, team);
        auto bot = _battle.SpawnBotPlayerAtPosition(id, place, false, classConfig.GetStatsForLevel(playerClass.Level),
                                                    team, false);
        EntityManager().Set(bot, BotIdComponent{ResourceId<Configs::BotConfig>::GetId(&config)});
        InitBotInventory(EntityManager(), bot, items, playerClass, skills, 0);
        return bot;
    }

    Server::BattleWorld& _battle;
    // each bot has a team of its own
    std::int32_t _botTeamIdSequence = 4096;
    ECS::Query _aliveEntities;
    ECS::Query _humans;
};

class TutorialEquipmentStageSystem final : public ATutorialStageSystem<WaitForEquipmentStage>
{
    void OnCreate() override
    {
        _mainPlayer = MakeQuery().All<TagPlayer, EquippedItems>().None<BotIdComponent, Server::Component::TagDummy>();
        _loot = MakeQuery().All<Component::Loot::LootComponent, TransformComponent>();
    }

    void OnStageUpdate(const WaitForEquipmentStage& stage) override
    {
        _loot.ForEach([&](Component::Loot::LootComponent& loot, TransformComponent& place) {
            auto* item = Deref(loot.ConfigId.Resource()).ItemConfig;
            if (std::ranges::any_of(stage.EquippedItems(), [&](auto& awaited) { return awaited.Config() == item; }))
                Manager().TargetPosition = place.Position;
        });
    }

    bool IsStageCompleted(const WaitForEquipmentStage& stage) override
    {
        if (_mainPlayer.Count() > 1)
            Lib::Engine::Logging::DebugLogger::LogError("Too many alive players!");
        return std::ranges::all_of(stage.EquippedItems(), [&](auto& item) { return IsEquipped(item.Config()); });
    }

    void OnStageFinished(const WaitForEquipmentStage&) override { Manager().TargetPosition.reset(); }

    bool IsEquipped(const Configs::IItemConfig* item)
    {
        bool isEquipped = false;
        _mainPlayer.ForEach([&](Entity player, EquippedItems& all) {
            for (auto& worn :
                 {all.Head, all.Body, all.Legs, all.WeaponPrimary, all.WeaponSecondary, all.Ring, all.Wings})
                isEquipped |= worn.ItemConfig.Resource() == item;
            for (auto& slot : EntityManager().Get<ECS::Buffer<ConsumableSlot>>(player))
                isEquipped |= slot.Count > 0 && slot.ConfigId.Resource() == item;
        });
        return isEquipped;
    }

    ECS::Query _mainPlayer;
    ECS::Query _loot;
};

class TutorialCastStageSystem final : public ATutorialStageSystem<WaitForCastStage>
{
public:
    // only there are a cast's effects made and not yet started
    static void Declare(ECS::SystemSchedule& runs)
    {
        ATutorialStageSystem::Declare(runs);
        runs.In<EffectSystemGroup>().After<CastingSystem>().Before<EffectSystem>();
    }

private:
    using EffectComponent = Component::Effect::EffectComponent;

    void OnCreate() override { _uninitializedEffects = MakeQuery().All<EffectComponent, ECS::Disabled>(); }

    bool IsStageCompleted(const WaitForCastStage& stage) override
    {
        // nobody would ever get past it
        if (ACastingSystem::IsForbiddenManeuver(EntityManager(), *stage.Ability))
            return true;

        bool isCast = false;
        _uninitializedEffects.ForEach([&](EffectComponent& effect) {
            isCast |= effect.RootEffectConfig == effect.EffectConfig && effect.RootAbility == stage.Ability.Id();
        });
        return isCast;
    }

    ECS::Query _uninitializedEffects;
};

class TutorialGoToPointStageSystem final : public ATutorialStageSystem<GoToPointStage>
{
    void OnCreate() override { _twins = &Deref(World().FindSystem<AddEngineColliderSystem>()); }

    void OnStageStarted(const GoToPointStage& stage) override
    {
        Manager().TargetPosition = stage.Target->MapPosition();
        stage.Target->Activate(stage.Radius);
    }

    bool IsStageCompleted(const GoToPointStage& stage) override
    {
        using namespace Lib::Engine;

        std::array<Collider2D*, 100> touched;
        int count = CollisionScene2D::Main().Overlap(
            Shape2D::Circle(stage.Radius), {.Position = stage.Target->MapPosition()}, 1 << _twins->Layer, touched);
        return std::any_of(touched.begin(), touched.begin() + count, [&](Collider2D* twin) {
            auto fighter = _twins->ColliderToEntity(twin);
            return EntityManager().Has<TagPlayer>(fighter) && !EntityManager().Has<BotIdComponent>(fighter);
        });
    }

    void OnStageFinished(const GoToPointStage& stage) override
    {
        Manager().TargetPosition.reset();
        stage.Target->Deactivate();
    }

    const AddEngineColliderSystem* _twins = nullptr;
};

// Nothing takes the last of a human's health.
class PlayerHealSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<TriggerSystemGroup>().Before<DeathTriggerSystem, KnockDownSystem>();
    }

private:
    void OnCreate() override
    {
        _humans = MakeQuery().All<TagAlive, TagPlayer, Health, HealthMax>().None<BotIdComponent>();
    }

    void OnUpdate() override
    {
        _humans.ForEach([&](Health& health, HealthMax& most) {
            double share = std::nearbyint(1000 * (double(health.Value) / most.Value)) / 1000;
            if (share < _leastShare)
                health.Value = Lib::Engine::TruncTo<std::int32_t>(_leastShare * float(most.Value));
        });
    }

    const float _leastShare = Configs::GameConfigProvider::Instance().GetGameConfig().TutorialConfig->MinHealthValue;
    ECS::Query _humans;
};

}

namespace Mechanic::Battle::Impl::Server
{

void AddTutorialSystems(BattleWorld& battle)
{
    using namespace Shared::System;

    auto& world = battle.World();
    world.AddSystem<PlayerHealSystem>();
    world.AddSystem<TutorialSpawnStageSystem>(battle);
    world.AddSystem<TutorialEquipmentStageSystem>();
    world.AddSystem<TutorialCastStageSystem>();
    world.AddSystem<TutorialGoToPointStageSystem>();
}

}
