#include "client/presentation/capture/update_capture_target_visual_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/capture/capture_views.h"
#include "client/presentation/effects/effect_systems.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component::Mob;
using Client::Component::TagDataFromServer;
using Events::Payload::DeathEvent;
using Shared::Component::Identity;
using Shared::Component::Stats::TagAlive;
using Shared::Component::Teams::TeamId;
using enum AFriendFoeColorComponent::Relationship;

// A smaller progress counts as none.
static constexpr float LeastProgress = 0.001f;

void UpdateCaptureTargetVisualSystem::OnCreate()
{
    _teamMembers = MakeQuery().All<TagDataFromServer, Identity, TeamId>();
    _targets = MakeQuery().All<TagDataFromServer, Identity, CaptureTargetComponent, AttackRadius>();
    _deaths = MakeQuery().All<DeathEvent>();
}

void UpdateCaptureTargetVisualSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _mainPlayer = TryGetMainPlayerInfoForRelations(entities).value_or(_mainPlayer);

    _teamMembers.ForEach([&](Entity data, Identity& identity, TeamId& team) {
        if (const Entity view = FindView(_identityMap, identity.Value); entities.Exists(view))
            UpdateTint(data, team.Id, view);
    });
    _targets.ForEach([&](Entity data, Identity& identity) {
        if (const Entity view = FindView(_identityMap, identity.Value); entities.Exists(view))
            UpdateTarget(data, identity.Value, view);
    });
    _deaths.ForEach([&](DeathEvent& death) {
        if (auto* looks = entities.Find<ControlMaterialProxy>(FindView(_identityMap, death.Identity)))
            looks->SetDeadEffect(true);
    });
}

void UpdateCaptureTargetVisualSystem::UpdateTint(Entity data, std::int32_t team, Entity view)
{
    auto& entities = EntityManager();
    auto* tint = entities.Find<FriendFoeColorProxy>(view);
    if (!tint)
        return;
    tint->Init(!entities.Has<TagAlive>(data) ? Neutral : team == _mainPlayer.TeamId ? Friend : Foe);
    HideWithActor(tint->Renderer()->Node(), entities, view);
}

void UpdateCaptureTargetVisualSystem::UpdateTarget(Entity data, std::uint32_t identity, Entity view)
{
    auto& entities = EntityManager();
    auto* found = entities.Find<CaptureProgressComponent>(data);
    const auto capture = found ? *found : CaptureProgressComponent{};
    const bool isCaptured = entities.Has<TagCaptured>(data);
    ShowCapture(identity, isCaptured, view);

    if (auto* disc = entities.Find<CaptureProgressViewProxy>(view))
    {
        if (capture.Progress > LeastProgress)
            disc->Init(capture.SourceTeamId == _mainPlayer.TeamId ? Friend : Foe, capture.Progress);
        else
            disc->Init(Neutral, 0);
    }

    if (auto* rings = entities.Find<CaptureTargetRadiusViewProxy>(view))
    {
        auto& settings = entities.Get<CaptureTargetComponent>(data);
        rings->InitRadiuses(settings.CaptureRadius, entities.Get<AttackRadius>(data).Value, settings.HoldRadius);
        rings->SetState(GetCapturedState(isCaptured, capture, _mainPlayer));
        HideWithActor(*rings->Root(), entities, view);
    }
}

// Once for each capture. Who was killed as a captive stands there again, for the next who comes.
void UpdateCaptureTargetVisualSystem::ShowCapture(std::uint32_t identity, bool isCaptured, Entity view)
{
    auto* looks = EntityManager().Find<ControlMaterialProxy>(view);
    if (!isCaptured)
    {
        _capturedTargets.erase(identity);
        if (looks && looks->IsGone())
            looks->SetDeadEffect(false);
        return;
    }
    if (!_capturedTargets.insert(identity).second || !looks)
        return;
    looks->SetDeadEffect(false);
    looks->CreateCaptureEffect();
}

}
