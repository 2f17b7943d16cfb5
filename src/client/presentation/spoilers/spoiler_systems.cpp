#include "client/presentation/spoilers/spoiler_systems.h"

#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/match/spoilers/casting_spoiler_system.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "client/battle/identities/view_paths.h"
#include "config/ab/feature_switcher.h"
#include "config/abilities/ability_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine/loop/guard.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Client::Component;
using App::Client::Battle::Views::JoystickAbilityButton;
using Lib::Engine::Deref;
using Lib::Engine::SceneNode;
using Lib::Engine::Vector2;
using Lib::Engine::Vector3;
using Shared::Component::Identity;
using Shared::Component::Aiming::AutoAimPrimaryCandidateHolder;
using Shared::Component::Aiming::PrimaryAutoAim;
using Shared::Component::Casting::CastingComponent;
using Shared::Component::Casting::ReferenceToSpoilerComponent;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Configs::AbilityConfig;

void UpdateTargetingSpoilerSystem::OnCreate()
{
    RequireSingleton<TagClientSidePredicted>();
    RequireSingleton<TagMainPlayer>();
    _buttons = App::Client::Battle::Views::AbilityButtonsQuery(EntityManager());
}

void UpdateTargetingSpoilerSystem::OnUpdate()
{
    auto& entities = EntityManager();
    if (!_spoiler)
    {
        auto& resources = Lib::Engine::Resources::ResourceProvider::Instance();
        const SceneNode& blueprint = Deref(resources.FindAtPath<SceneNode>(ViewPaths::TARGETING_SPOILER));
        _spoiler = Lib::Engine::Instantiate(blueprint).FindComponent<TargetingSpoilerProxy>();
    }

    const Entity player = entities.SingletonEntity<TagMainPlayer>();
    _buttons.ForEachJoystickAbilityButton([&](JoystickAbilityButton& button) {
        if (button.Ability && !button.Control->IsJoystickHidden())
            Aim(player, button);
    });

    if (entities.Has<TargetingSpoilerTimers>(player) && IsAimingOver(player))
        entities.Remove<TargetingSpoilerTimers>(player);

    const auto now = static_cast<float>(Time().Elapsed);
    auto* timers = entities.Find<TargetingSpoilerTimers>(player);
    if (timers && timers->ShowTargetingSpoilerTime <= now && now <= timers->HideTargetingSpoilerTime)
        return;

    Preparation = 0;
    _spoiler->Node().SetActive(false);
}

void UpdateTargetingSpoilerSystem::OnDestroy()
{
    if (_spoiler)
        Lib::Engine::Destroy(_spoiler->Node());
}

void UpdateTargetingSpoilerSystem::Aim(Entity player, const JoystickAbilityButton& button)
{
    auto& entities = EntityManager();
    auto& ability = *button.Ability;
    auto& stick = *button.Control;
    auto& fighter = entities.Get<IdentityProxy>(entities.SingletonEntity<TagClientSidePredicted>()).GetTransform();

    _shapes.GetCastingSpoiler(&ability, Preparation, _spoiler->CastingSpoiler);
    _spoiler->SetCanceledColor(stick.IsJoystickInCancelZone());
    _spoiler->Init(ability, fighter,
                   stick.IsJoystickPressed() ? AutomaticAim(player, ability, fighter) : stick.JoystickInput());

    const bool isQuickAim = _hasAttackPreparation && ability.TargetsEnemy && stick.IsJoystickPressed() &&
                            !entities.Has<Shared::Component::Aiming::AutoAimRequest>(player);
    _spoiler->Node().SetActive(!isQuickAim);
    KeepShown(player, ability, isQuickAim);
}

Vector2 UpdateTargetingSpoilerSystem::AutomaticAim(Entity player, const AbilityConfig& ability,
                                                   const Lib::Engine::Transform& fighter)
{
    // until the server has chosen one, it will take the one that it has in mind
    auto* aim = EntityManager().Find<PrimaryAutoAim>(player);
    auto* candidate = EntityManager().Find<AutoAimPrimaryCandidateHolder>(player);
    const Entity view = FindView(_identityMap, aim ? aim->TargetIdentity : candidate ? candidate->TargetIdentity : 0);
    auto* target = ability.TargetsEnemy ? EntityManager().Find<IdentityProxy>(view) : nullptr;

    auto way = target ? target->GetTransform().Position() - fighter.Position() : Vector3(0);
    if (ability.AllowSelectPosition())
        return Vector2(way.x, way.z) / ability.AutoAimRadius();

    // nobody turns to who stands on the same spot
    constexpr float leastDistance = 0.03f;
    if (glm::length(Vector2(way.x, way.z)) < leastDistance)
        way = fighter.Forward();
    return {way.x, way.z};
}

void UpdateTargetingSpoilerSystem::KeepShown(Entity player, const AbilityConfig& ability, bool isQuickAim)
{
    auto& entities = EntityManager();
    const bool isHeld = _hasAttackPreparation && ability.InteractiveCasting;
    if (isHeld && isQuickAim)
    {
        entities.Remove<TargetingSpoilerTimers>(player);
        return;
    }

    const auto now = static_cast<float>(Time().Elapsed);
    const bool begins = !entities.Has<TargetingSpoilerTimers>(player);
    if (begins)
        entities.Add(player, TargetingSpoilerTimers{now, now, now});

    auto& timers = entities.Get<TargetingSpoilerTimers>(player);
    timers.HideTargetingSpoilerTime = now + std::min(MAX_SPOILER_PREDICTION_TIME, ability.CastingDuration);
    if (!isHeld)
    {
        timers.ShowTargetingSpoilerTime = -std::numeric_limits<float>::infinity();
        timers.StartRotatingTime = 0;
    }
    else if (begins && ability.TargetsEnemy)
    {
        auto& config = Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig;
        timers.ShowTargetingSpoilerTime += config.TargetingSpoilerPauseTime;
        timers.StartRotatingTime += config.RotateToAutoAimPauseTime;
    }
}

bool UpdateTargetingSpoilerSystem::IsAimingOver(Entity player)
{
    // the server's warning takes over, unless the cast is held
    if (auto* cast = EntityManager().Find<CastingComponent>(player))
        return !_hasAttackPreparation || !Deref(cast->AbilityId().Resource()).InteractiveCasting;

    auto* permissions = EntityManager().Find<Shared::Component::Movement::ActionPermissions>(player);
    return permissions && !permissions->AllowUpdateCast;
}

void UpdateSpoilerPreparationSystem::OnCreate()
{
    _casters = MakeQuery().All<TagDataFromServer, Identity, ReferenceToSpoilerComponent, CastingComponent>();
}

void UpdateSpoilerPreparationSystem::OnUpdate()
{
    _mainPlayer = TryGetMainPlayerInfoForRelations(EntityManager()).value_or(_mainPlayer);
    _casters.ForEach([&](Entity data, Identity&) { Lib::Engine::Guard(this, [&] { UpdateCaster(data); }); });
}

void UpdateSpoilerPreparationSystem::UpdateCaster(Entity data)
{
    auto& entities = EntityManager();
    const Entity caster = FindView(_identityMap, entities.Get<Identity>(data).Value);
    auto& cast = entities.Get<CastingComponent>(data);
    const AbilityConfig* ability = cast.AbilityId().Resource();
    if (!ability || !entities.Exists(caster))
        return;

    const float duration = ability->CastingDuration;
    const float preparation = duration > 0 ? 1 - std::clamp(cast.TimeLeft / duration, 0.0f, 1.0f) : 0;

    auto* spoiler =
        entities.Find<SpoilerProxy>(FindView(_identityMap, entities.Get<ReferenceToSpoilerComponent>(data).Identity));
    if (!spoiler)
    {
        if (entities.Has<TagMainPlayer>(data))
            _targeting.Preparation = preparation;
        return;
    }

    if (spoiler->Ability != ability || entities.Has<TagHiddenByVisibilitySystem>(caster))
        return spoiler->Hide();

    _shapes.GetCastingSpoiler(ability, preparation, spoiler->CastingSpoiler);
    auto* team = entities.Find<Shared::Component::Teams::TeamId>(data);
    spoiler->Init(*ability, !team || team->Id != _mainPlayer.TeamId);
}

void AddSpoilerSystems(ECS::World& world, const IdentityMap& identities)
{
    const bool hasAttackPreparation = App::Client::Shared::ABTesting::FeatureSwitcher::AttackPreparationEnabled();
    auto& shapes = Deref(world.FindSystem<Shared::System::CastingSpoilerSystem>());
    auto& targeting = world.AddSystem<UpdateTargetingSpoilerSystem>(identities, shapes, hasAttackPreparation);
    if (hasAttackPreparation)
        world.AddSystem<UpdateSpoilerPreparationSystem>(identities, shapes, targeting);
}

}
