#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "config/forward.h"

#include <vector>

// Effects on actors. Those that belong to an actor are hidden with him.
namespace Mechanic::Battle::Impl::Client::System
{

class ActorsVisibilitySystem;

// Starts the effects that end by themselves. One without a place on the body stays where the actor was.
class StartVFxForDurationSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup>();
    }

    explicit StartVFxForDurationSystem(const IdentityMap& identities) : _identityMap(identities) {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    const IdentityMap& _identityMap;
    ECS::Query _events;
};

// Shows an ability's casting effect until the caster's data has no cast, or he is down.
class UpdateCastingEffectSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup>();
    }

    explicit UpdateCastingEffectSystem(const IdentityMap& identities) : _identityMap(identities) {}

private:
    struct CastingEffect
    {
        Entity Caster; // his view
        Lib::Engine::Ref<Lib::Engine::SceneNode> Vfx;
        const Shared::Configs::AbilityConfig* Ability;
    };

    void OnCreate() override;
    void OnUpdate() override;

    void Show(Entity caster, const Shared::Configs::AbilityConfig* ability);
    void End(Entity caster);

    const IdentityMap& _identityMap;
    std::vector<CastingEffect> _effects;
    ECS::Query _casting;
    ECS::Query _idle;
    ECS::Query _down;
};

class FeedbackVisibilitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<ActorsVisibilitySystem>();
    }

    explicit FeedbackVisibilitySystem(const IdentityMap& identities) : _identityMap(identities) {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    const IdentityMap& _identityMap;
    ECS::Query _received;
};

class UpdateStatusVfxVisibilitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<ActorsVisibilitySystem>();
    }

    explicit UpdateStatusVfxVisibilitySystem(const IdentityMap& identities) : _identityMap(identities) {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    const IdentityMap& _identityMap;
    ECS::Query _shown;
};

// Puts what belongs to an actor on his layer: that of the unseen while he is hidden.
void HideWithActor(Lib::Engine::SceneNode& node, ECS::EntityManager& entities, Entity actor);

// these, and those that fit effects to their shapes
void AddEffectSystems(ECS::World& world, const IdentityMap& identities);

}
