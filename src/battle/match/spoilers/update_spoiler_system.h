#pragma once

#include "battle/foundation/world/system_groups.h"
#include "config/forward.h"

namespace Mechanic::Battle::Impl::Shared::Component
{
class IdentityFabric;
}

namespace Mechanic::Battle::Impl::Shared::System
{

// Whoever prepares an ability has one spoiler entity, by which clients draw where it will hit. It follows the caster,
// his target or the point that he aims at, and ends with the casting. That of what falls on a place ends a tick later,
// when the effect's own warning is there.
class UpdateSpoilerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().After<AimSystemGroup>(); }

    explicit UpdateSpoilerSystem(Component::IdentityFabric& identityFabric) : _identityFabric(identityFabric) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void RemoveOutdated();
    // Entity::Null while there is nothing to show it on
    Entity AnchorOf(Entity caster, const Configs::AbilityConfig& ability);
    Entity GetTargetEntity(Entity caster, bool canUseAbilityThroughColliders);

    Component::IdentityFabric& _identityFabric;
    ECS::Query _announced, _unannounced, _spoilers;
};

}
