/*
 * Two configs for actors that stay where they are placed: one adds nothing to the shared actor
 * components, the other carries an effect.
 */
#pragma once

#include "battle/actors/actor_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// Stands there and does nothing.
class StaticActorConfig final : public ActorConfig
{
public:
    // Empty, so a notice would have no name to show for it.
    std::string GetActorNameKeyForRegExp() const override { return {}; }

    static void Describe(Lib::Engine::TypeBuilder<StaticActorConfig>& type);

protected:
    // With nothing added, GetArchetype gives just the components that all actors share.
    ECS::Archetype GetSpecificActorComponentTypes() const override { return {}; }
    void InitSpecificActorComponents(ECS::EntityManager&, Entity) const override {}
};

// Runs an effect from the first time that a fighter comes near.
class StaticEffectSpawnerConfig final : public ActorConfig
{
public:
    AB<Configs::EffectConfig> EffectConfig;

    // A plain key without double braces, so not one to be localized.
    std::string GetActorNameKeyForRegExp() const override { return "static_effect"; }

    static void Describe(Lib::Engine::TypeBuilder<StaticEffectSpawnerConfig>& type);

protected:
    ECS::Archetype GetSpecificActorComponentTypes() const override;
    void InitSpecificActorComponents(ECS::EntityManager& entities, Entity spawner) const override;
};

}
