/*
 * Builds a small battle in which fighters cast abilities from their players' input. The JSON
 * content is loaded first, then the world is made with the systems for aiming, casting and
 * interruption, and CreateFighter adds fighters equipped with cards, potions and weapons. A test
 * hands input to Process, ticks Battle and reads the outcome from Entities, TakeEffects and
 * Services. The order of the members matters, since the systems are added while Battle is still
 * being constructed.
 */
#pragma once

#include "battle/abilities/aiming/aim_systems.h"
#include "battle/abilities/aiming/offended_targets_system.h"
#include "battle/abilities/casting/auto_attack_systems.h"
#include "battle/abilities/casting/casting_interrupt_system.h"
#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/casting/concentration_interrupt_system.h"
#include "battle/abilities/casting/interrupt_by_distance_system.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/world/world_extensions.h"
#include "battle/movement/action_permissions_system.h"
#include "battle/movement/look_direction_systems.h"
#include "battle/stats/status/add_status_systems.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/weapon_config.h"
#include "config/stats/player_config.h"
#include "engine/ecs/buffer.h"
#include "engine/scene/layers.h"
#include "server/world/commands_process_system.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_services.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

// Fighters who see each other and do what their players' input says.
//
// Buttons: skills Bolt, Trance and Chant, maneuver Roll, weapons Slash and Shot, consumables Gulp and Brew.
class CastingBattle
{
public:
    // Sight never decides an outcome here. The list includes the asking fighter himself, and it
    // stays owned by the field.
    struct OpenField final : IVisibility
    {
        bool IsVisible(Entity, Entity) override { return true; }
        const std::vector<Entity>* GetActorsAroundPlayer(Entity) override { return &Fighters; }

        std::vector<Entity> Fighters;
    };

    CastingBattle()
    {
        Lib::Engine::SetLayerNames({"Default", "Static Obstacles"});
        Lib::Engine::ECS::CreateFeaturesData(World, {});
    }

    // The identity is 1000 plus the number of fighters so far: 1000, then 1001. It stays unique
    // because each fighter joins Field.Fighters at the end.
    Entity CreateFighter(Vector2 position)
    {
        using namespace Component;

        auto id = static_cast<std::uint32_t>(1000 + Field.Fighters.size());
        Configs::PlayerConfig config;
        config.ColliderRadius = 0.5f;
        // config.Stats is also passed on its own below, so it has to be complete before that call.
        config.Stats.BaseValues.HealthCap = config.Stats.MaxValues.HealthCap = 100;
        auto fighter = CreateHumanPlayerSubjectAtPosition(Entities, config, config.Stats, Identity(id), position,
                                                          static_cast<std::int32_t>(id))
                           .Entity;
        // Without this component he could not act; the astral case in casting_test.cpp removes it
        // and expects no cast.
        Entities.Add<Stats::InRealWorld>(fighter);
        // Added in the order of the buttons, so the first card answers Skill1 and the last
        // Maneuver.
        for (auto* card : {"Skill1", "Skill2", "Skill3", "Maneuver"})
            Entities.Get<ECS::Buffer<Inventory::Card>>(fighter).Add({Id<Configs::CardConfig>(card)});
        for (auto* potion : {"Potion1", "Potion2"})
            Entities.Get<ECS::Buffer<Inventory::ConsumableSlot>>(fighter).Add(
                {{}, Id<Configs::ConsumableConfig>(potion), 2});
        auto& items = Entities.Get<Inventory::EquippedItems>(fighter);
        items.WeaponPrimary.ItemConfig = Id<Configs::AWearableMetaItemConfig>("Weapon1");
        items.WeaponSecondary.ItemConfig = Id<Configs::AWearableMetaItemConfig>("Weapon2");
        items.SelectedPrimaryWeapon = true;
        Field.Fighters.push_back(fighter);
        return fighter;
    }

    // The name is a file of _content without its extension. T may be a base of the type in the
    // JSON: Weapon1 is a WeaponConfig, but is looked up as AWearableMetaItemConfig.
    template <class T>
    static ResourceId<T> Id(const char* name)
    {
        return ResourceId<T>::GetId(Preload::Resources().FindAtPath<T>(name));
    }

    void Process(Entity fighter, const Component::Commands::CommandsSnapshot& input)
    {
        World.FindSystem<System::CommandsProcessSystem>()->ProcessInput(fighter, input);
    }

    // those that were made since the last call
    std::vector<Entity> TakeEffects()
    {
        // _known keeps every effect ever returned, so each is reported once. An effect that is
        // made and destroyed between two calls is never seen.
        std::vector<Entity> made;
        ECS::Query effects = Entities.MakeQuery().All<Component::Effect::EffectComponent>().IncludeDisabled();
        for (auto effect : effects.Entities())
            if (_known.insert(effect).second)
                made.push_back(effect);
        return made;
    }

private:
    // Runs inside Battle's constructor. Field and Services are declared earlier and exist by then,
    // but the references World and Entities are not bound yet, so use the parameter world.
    void AddSystems(ECS::World& world, Component::IdentityFabric& identities)
    {
        using namespace System;
        // Has to be added before DeleteAimSystem, which takes it as an argument.
        auto& targets = world.AddSystem<OffendedTargetsSystem>(true);
        world.AddSystem<CastingSystem>(Services.For(identities), true);
        world.AddSystem<CommandsProcessSystem>(true);
        world.AddSystem<AutoAttackResumeSystem>();
        world.AddSystem<DeleteAimSystem>(Field, targets, true);
        world.AddSystem<AddAimSystem>(Field, true);
        world.AddSystem<RemoveManualCastingDirectionSystem>();
        world.AddSystem<UpdateLookDirectionSystem>();
        world.AddSystem<InterruptByDistanceSystem>(Field);
        world.AddSystem<ManualAttackInterruptSystem>();
        world.AddSystem<ConcentrationInterruptSystem>();
        world.AddSystem<CastingInterruptSystem>();
        world.AddSystem<UpdateActionPermissionsSystem>();
        AddStatusSystems(world, identities);
    }

    // Wraps raw JSON fields in what all abilities here share. The shared part ends with a comma,
    // so members may not be empty. Its radius of 8 is the reach that the aiming tests expect.
    static std::string Ability(const std::string& members, const std::string& effect = "Spark")
    {
        return R"({ "$type": "AbilityConfig", "_effect": "Preloaded/)" + effect +
               R"(", "_autoAimRadius": 8, "_forgetOffendedTargetRadius": 8,
                  "CastingVfx": { "InterruptedVFx": "Preloaded/Broken" }, )" +
               members + " }";
    }

    // Declared before Battle, so it is loaded before the world exists and destroyed after it. Bolt
    // can be ended by another action, a hit or an enemy within 3; Trance by none of these, though
    // its effect Focus can be ended by all of them and by walking. Chant and Brew take 0.15, which
    // is three ticks, while Roll and Gulp have no duration and go off at once.
    Preload _content{{
        {"GameConfig.asset", R"({ "$type": "GameConfig", "GeneralConfig": { "AutoAimRadius": 8 },
             "PlayerConfig": { "Stats": { "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 1 } } } })"},
        {"Broken.blueprint", R"({ "components": [{ "$type": "VFxForDuration" }] })"},
        {"Spark.asset", R"({ "$type": "EffectConfig" })"},
        {"Focus.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
             "focus": { "$type": "ConcentrationNode", "Lifecycle": { "Duration": 9 },
             "Concentration": { "IsInterruptedByAttack": true, "IsInterruptedByMove": true, "AllowWalking": true,
                 "AllowCancellationByAction": true, "AllowInterruptByDistance": true, "InterruptDistance": 3 } } },
             "Edges": [ "start.OnStart -> focus.Start" ] })"},

        {"Bolt.asset", Ability(R"("InteractiveCasting": true, "CastingDuration": 1.32, "_allowSelectPosition": true,
             "AllowCancellationByAction": true, "_allowWalking": true, "_allowRotating": true,
             "_isInterruptedByAttack": true, "AllowInterruptByDistance": true, "InterruptDistance": 3)")},
        {"Trance.asset", Ability(R"("InteractiveCasting": true, "CastingDuration": 1.32,
             "AllowInstantConsumables": true)",
                                 "Focus")},
        {"Chant.asset", Ability(R"("CastingDuration": 0.15, "AllowCancellationByAction": true,
             "_requiresTarget": true)")},
        {"Roll.asset", Ability(R"("TargetsEnemy": false)")},
        {"Slash.asset", Ability(R"("InteractiveCasting": true, "CastingDuration": 0.66)")},
        {"Shot.asset", Ability(R"("InteractiveCasting": true, "CastingDuration": 0.66)")},
        {"Gulp.asset", Ability(R"("TargetsEnemy": false)")},
        {"Brew.asset", Ability(R"("TargetsEnemy": false, "CastingDuration": 0.15)")},

        {"Skill1.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Bolt" })"},
        {"Skill2.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Trance" })"},
        {"Skill3.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Chant" })"},
        {"Maneuver.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Roll" })"},
        {"Weapon1.asset", R"({ "$type": "WeaponConfig", "AbilityConfig": "Preloaded/Slash", "_levels": [{}] })"},
        {"Weapon2.asset", R"({ "$type": "WeaponConfig", "AbilityConfig": "Preloaded/Shot", "_levels": [{}] })"},
        {"Potion1.asset", R"({ "$type": "ConsumableConfig", "Capacity": 9, "_abilityConfig": "Preloaded/Gulp" })"},
        {"Potion2.asset", R"({ "$type": "ConsumableConfig", "Capacity": 9, "_abilityConfig": "Preloaded/Brew" })"},
    }};
    std::set<Entity> _known;

public:
    // Several systems are given the field itself, so it must outlive Battle, which being declared
    // before it ensures.
    OpenField Field;
    RecordedServices Services;
    EffectBattle Battle{
        [this](ECS::World& world, Component::IdentityFabric& identities) { AddSystems(world, identities); }};
    ECS::World& World = Battle.World;
    ECS::EntityManager& Entities = World.EntityManager();
};

}
