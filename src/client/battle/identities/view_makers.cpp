// What each kind of view is made of. `data` is the server's entity, which lives for this frame only.

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/match/ground/world_positions.h"
#include "battle/match/spoilers/casting_spoiler_system.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "battle/stats/status/status_config.h"
#include "client/battle/identities/create_identity_system.h"
#include "client/battle/identities/view_paths.h"
#include "client/battle/world/spectation_system.h"
#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/audio/audio_effect_proxy.h"
#include "client/presentation/effects/effect_detail.h"
#include "client/presentation/effects/vfx_scalers.h"
#include "client/presentation/spoilers/spoiler_proxies.h"
#include "config/ab/feature_switcher.h"
#include "config/abilities/ability_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "config/resources/resource_provider.h"
#include "engine/animation/animator.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component;
using namespace Shared::Configs;
using App::Client::Battle::Audio::AudioEffect;
using App::Client::Battle::Audio::AudioEffectProxy;
using App::Client::Battle::Views::GetLOD;
using App::Client::Battle::Views::HasSoundSize;
using Effect::VfxAttachPlace;
using Lib::Engine::Deref;
using Lib::Engine::SceneNode;
using Shared::Component::Actor::ActorIdComponent;

static const SceneNode* Preloaded(std::string_view path)
{
    return Lib::Engine::Resources::ResourceProvider::Instance().FindAtPath<SceneNode>(path);
}

// Casts are held until the finger lifts, for which fighters have a controller of its own.
static void PrepareAttacks(ActorAnimationProxy& fighter)
{
    auto& controller = GameConfigProvider::Instance().GetGameConfig().PlayerConfig.AttackPreparationAnimator;
    fighter.Animator->SetController(controller.Cast<Lib::Engine::AnimatorController>());
}

void CreateIdentitySystem::CreatePlayer(Entity data, std::uint32_t identity)
{
    auto player = PlayerInfoMapping.find(identity);
    if (player == PlayerInfoMapping.end())
        return;

    auto& entities = EntityManager();
    const auto playerClass = entities.Get<Inventory::PlayerClassComponent>(data);
    const View view = CreateGo(identity, Preloaded(ViewPaths::Of(player->second.PlayerType)));
    entities.Add(view.Entity, playerClass);
    if (App::Client::Shared::ABTesting::FeatureSwitcher::AttackPreparationEnabled())
        PrepareAttacks(entities.Get<ActorAnimationProxy>(view.Entity));

    if (!entities.Has<Snapshot::TagMainPlayer>(data))
        return;

    entities.Remove<Client::Component::TagClientSidePredicted>(
        entities.MakeQuery().All<Client::Component::TagClientSidePredicted>());
    entities.Add<Client::Component::TagClientSidePredicted>(view.Entity);
    World().FindSystem<Teams::SpectationSystem>()->SetEntityAsCameraTarget(view.Entity, view.Node.GetTransform(), true);
    OnMainPlayerCreated.Raise();
}

void CreateIdentitySystem::CreateFeedback(Entity data, std::uint32_t identity)
{
    auto& entities = EntityManager();
    const auto feedback = entities.Get<Effect::FeedbackComponent>(data);
    const bool isAttached = feedback.VfxAttachPlace != VfxAttachPlace::None;
    const Entity target = FindView(feedback.TargetIdentity);
    if (isAttached && !entities.Exists(target))
        return;

    auto* blueprint = feedback.Value.Resource();
    if (!blueprint || !HasSoundSize(entities, data))
        return;
    const View view = CreateGo(identity, &blueprint->Node());

    auto& shown = entities.Get<FeedbackView>(view.Entity);
    if (shown.Scaler)
        shown.Scaler->CopyRequiredComponent(entities, data, view.Entity);
    shown.ApplyLOD(GetLOD());

    if (auto* mannequin = entities.Find<VfxMannequin>(target); mannequin && isAttached)
    {
        mannequin->AttachVfx(view.Node, feedback.VfxAttachPlace);
        entities.Add<Client::Component::SmoothTransformDisabler>(view.Entity);
    }

    if (blueprint->DestroyAfterFadeout)
        entities.Add(view.Entity, DestroyAfterFadeOut{blueprint->FadeOutTime});
}

void CreateIdentitySystem::CreateStatusFeedback(Entity data, std::uint32_t identity)
{
    auto& entities = EntityManager();
    const auto status = entities.Get<Motion::Status::StatusFeedbackComponent>(data);
    auto* carried = entities.Find<Motion::Status::StatusTarget>(data);
    if (status.Value.IsEmpty() || !carried)
        return;

    const Entity carrier = FindView(carried->Identity);
    auto* mannequin = entities.Find<VfxMannequin>(carrier);
    if (!mannequin)
        return;

    auto* actor = entities.Find<ActorIdComponent>(carrier);
    const auto family = actor ? actor->Value.Resource()->MonsterFamily : Shared::Configs::Actor::MonsterFamily::Default;
    const auto blueprint = status.Value.Resource()->GetsFeedBackView(family);
    if (!blueprint)
        return;

    const View view = CreateGo(identity, &blueprint->Node());
    entities.Add(view.Entity, status);

    auto& shown = entities.Get<StatusFeedbackView>(view.Entity);
    shown.ApplyLOD(GetLOD());
    shown.TargetIdentity = carried->Identity;
    if (shown.VfxAttachPlace != VfxAttachPlace::None)
        mannequin->AttachVfx(view.Node, shown.VfxAttachPlace);
}

void CreateIdentitySystem::CreateActor(Entity data, std::uint32_t identity)
{
    const auto actor = EntityManager().Get<ActorIdComponent>(data);
    if (auto& blueprint = Deref(actor.Value.Resource()).Blueprint)
        EntityManager().Add(CreateGo(identity, blueprint.Get()).Entity, actor);
}

void CreateIdentitySystem::CreateLoot(Entity data, std::uint32_t identity)
{
    auto& entities = EntityManager();
    const auto loot = entities.Get<Loot::LootComponent>(data);
    const View view = Register(identity, Deref(loot.ConfigId.Resource()).CreateSceneNodeEntity());
    entities.Add(view.Entity, loot);

    auto* place = entities.Find<Space::TransformComponent>(data);
    if (!place || !entities.Has<Space::TagWorldPositionId>(data))
        return;

    SceneNode& model = *view.Node.Children().back();
    _worldPositions->PlaceLootModel(data, place->Position, model);
    if (auto marker = model.FindComponent<Shared::WorldPositionReferenceBehaviour>())
        entities.AddObject(view.Entity, *marker);
}

void CreateIdentitySystem::CreateSpoiler(Entity data, std::uint32_t identity)
{
    auto& ability = Deref(EntityManager().Get<Casting::SpoilerComponent>(data).Ability().Resource());
    auto& spoiler = EntityManager().Get<SpoilerProxy>(CreateGo(identity, Preloaded(ViewPaths::SPOILER)).Entity);
    World().FindSystem<Shared::System::CastingSpoilerSystem>()->GetCastingSpoiler(&ability, 0, spoiler.CastingSpoiler);
    spoiler.Init(ability, true);
}

void CreateIdentitySystem::CreateSound(Entity data, std::uint32_t identity)
{
    const View view = CreateGo(identity, Preloaded(ViewPaths::AUDIO_EFFECT));
    EntityManager().Get<AudioEffectProxy>(view.Entity).Play(EntityManager().Get<AudioEffect>(data).AudioKey());

    if (auto* fade = EntityManager().Find<DestroyAfterFadeOut>(data))
        EntityManager().Add(view.Entity, *fade);
}

}
