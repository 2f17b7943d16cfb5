/*
 * Config of an actor whose single component of its own is PlayerPortal.
 */
#pragma once

#include "battle/actors/actor_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// The portal that marks a start position.
class PlayerPortalConfig final : public ActorConfig
{
public:
    std::string GetActorNameKeyForRegExp() const override { return "playerPortal"; }

    static void Describe(Lib::Engine::TypeBuilder<PlayerPortalConfig>& type);

protected:
    ECS::Archetype GetSpecificActorComponentTypes() const override;
    // Pure virtual in ActorConfig, so a body is needed though there is no value to fill.
    void InitSpecificActorComponents(ECS::EntityManager&, Entity) const override {}
};

}
