#include "client/presentation/spoilers/spoiler_proxies.h"

#include "config/abilities/ability_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/register_types.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_node.h"

#include <glm/trigonometric.hpp>

#include <cmath>

namespace Mechanic::Battle::Impl::Client
{

using Lib::Engine::FromAxis;
using Lib::Engine::ShaderPropertyId;
using Lib::Engine::TypeBuilder;
using Lib::Engine::Vector3;
using Shared::Configs::AbilityConfig;

void ASpoilerProxy::Show(const AbilityConfig& ability)
{
    Circle->Setup(CastingSpoiler, ability.CastingSpoilerVisual);
    Sector->Setup(CastingSpoiler, ability.CastingSpoilerVisual);
    Box->Setup(CastingSpoiler, ability.CastingSpoilerVisual);
}

void ASpoilerProxy::Hide()
{
    Circle->Node().SetActive(false);
    Sector->Node().SetActive(false);
    Box->Node().SetActive(false);
}

void SpoilerProxy::Init(const AbilityConfig& ability, bool isDanger)
{
    Circle->SetDanger(isDanger);
    Sector->SetDanger(isDanger);
    Box->SetDanger(isDanger);
    Show(ability);
    Ability = &ability;
}

void TargetingSpoilerProxy::Init(const AbilityConfig& ability, const Lib::Engine::Transform& player, Vector2 joystick)
{
    Show(ability);

    const float heading = glm::degrees(std::atan2(joystick.x, joystick.y));
    GetTransform().SetPosition(player.Position());
    GetTransform().SetLocalRotation(FromAxis(heading, {0, 1, 0}));
    RangeCircle->GetTransform().SetLocalRotation(FromAxis(-heading, {0, 1, 0}));

    RangeCircle->Node().SetActive(ability.AllowSelectPosition());
    if (!ability.AllowSelectPosition())
        return Circle->GetTransform().SetLocalPosition({0, 0, 0});

    auto* circle = std::get_if<Shared::Configs::CastingSpoilerCircle>(&CastingSpoiler);
    if (!circle)
        return Lib::Engine::Logging::DebugLogger::LogError(
            "Ability allows to select position, but the shape is not a circle!");

    Circle->GetTransform().SetPosition(player.Position() +
                                       ability.AutoAimRadius() * Vector3(joystick.x, 0, joystick.y));
    ShowRange(circle->Radius + ability.AutoAimRadius());
}

void TargetingSpoilerProxy::ShowRange(float reach)
{
    static const int edge = ShaderPropertyId("_Edge"), maximumEdge = ShaderPropertyId("_MaximumEdge"),
                     frequency = ShaderPropertyId("_Frequency");

    auto& material = *RangeCircle->OwnMaterial();
    const float radius = reach + material.GetFloat(maximumEdge);
    RangeCircle->GetTransform().SetLocalScale(Vector3(radius));
    material.SetFloat(edge, 0.65f / radius);
    material.SetFloat(frequency, 4 * std::trunc(radius));
}

void TargetingSpoilerProxy::SetCanceledColor(bool isCanceled)
{
    Circle->SetCanceledColor(isCanceled);
    Sector->SetCanceledColor(isCanceled);
    Box->SetCanceledColor(isCanceled);
}

void ASpoilerProxy::Describe(TypeBuilder<ASpoilerProxy>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(Circle, .Required = true), FIELD(Sector, .Required = true), FIELD(Box, .Required = true)});
}

void SpoilerProxy::Describe(TypeBuilder<SpoilerProxy>& type) { type.Define<ASpoilerProxy>({}); }

void TargetingSpoilerProxy::Describe(TypeBuilder<TargetingSpoilerProxy>& type)
{
    type.Define<ASpoilerProxy>({FIELD(RangeCircle, .Required = true)});
}

void RegisterSpoilerTypes(Lib::Engine::TypeTable& types)
{
    types.Add<BaseSpoiler>();
    types.Add<CircleSpoiler>();
    types.Add<SectorSpoiler>();
    types.Add<BoxSpoiler>();
    types.Add<ASpoilerProxy>();
    ECS::AddNodeComponents<SpoilerProxy>(types);
    types.Add<TargetingSpoilerProxy>();
}

}
