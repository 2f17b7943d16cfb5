#pragma once

#include "client/battle/hud/controls/ability_buttons_query.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "client/presentation/spoilers/spoiler_proxies.h"
#include "client/presentation/teams/relations.h"

namespace Mechanic::Battle::Impl::Shared::System
{
class CastingSpoilerSystem;
}

namespace Mechanic::Battle::Impl::Client::System
{

class ActorsVisibilitySystem;

// Shows the player's aim while he holds an ability's button, and for a moment after.
//
// - A press that isn't dragged shows nothing while no enemy is aimed at. Then it shows whom the server will hit. What
//   falls on a place falls at the player's feet when no enemy is near.
// - A held ability against enemies shows it only after a pause, so that taps don't flash.
class UpdateTargetingSpoilerSystem final : public ECS::System
{
public:
    static constexpr float MAX_SPOILER_PREDICTION_TIME = 0.1f; // seconds

    float Preparation = 0; // of the own cast, from 0 to 1

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup>();
    }

    UpdateTargetingSpoilerSystem(const IdentityMap& identities, const Shared::System::CastingSpoilerSystem& shapes,
                                 bool hasAttackPreparation)
        : _identityMap(identities),
          _shapes(shapes),
          _hasAttackPreparation(hasAttackPreparation)
    {}

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void Aim(Entity player, const App::Client::Battle::Views::JoystickAbilityButton& button);
    // As a stick would say it. He may look elsewhere while he walks.
    Vector2 AutomaticAim(Entity player, const Shared::Configs::AbilityConfig& ability,
                         const Lib::Engine::Transform& fighter);
    void KeepShown(Entity player, const Shared::Configs::AbilityConfig& ability, bool isQuickAim);
    bool IsAimingOver(Entity player);

    const IdentityMap& _identityMap;
    const Shared::System::CastingSpoilerSystem& _shapes;
    const bool _hasAttackPreparation;
    Lib::Engine::Ref<TargetingSpoilerProxy> _spoiler;
    App::Client::Battle::Views::AbilityButtonsQuery _buttons;
};

// Lets warnings grow with their casts, and hides those of hidden casters.
class UpdateSpoilerPreparationSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<ActorsVisibilitySystem>().Before<TransformSystemGroup>();
    }

    UpdateSpoilerPreparationSystem(const IdentityMap& identities, const Shared::System::CastingSpoilerSystem& shapes,
                                   UpdateTargetingSpoilerSystem& targeting)
        : _identityMap(identities),
          _shapes(shapes),
          _targeting(targeting)
    {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    void UpdateCaster(Entity data);

    const IdentityMap& _identityMap;
    const Shared::System::CastingSpoilerSystem& _shapes;
    UpdateTargetingSpoilerSystem& _targeting;
    MainPlayerInfo _mainPlayer;
    ECS::Query _casters;
};

void AddSpoilerSystems(ECS::World& world, const IdentityMap& identities);

}
