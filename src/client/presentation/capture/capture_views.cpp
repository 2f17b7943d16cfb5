#include "client/presentation/capture/capture_views.h"

#include "engine/describe/type_builder.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;

static constexpr float LeastChange = 0.001f;

void CaptureTargetRadiusViewProxy::OnStarted() { SetColor(*_holdRadiusRenderer, _friendColor); }

void CaptureTargetRadiusViewProxy::InitRadiuses(float captureRadius, float attackRadius, float holdRadius)
{
    SetRadius(*_captureRadiusRenderer, captureRadius);
    SetRadius(*_attackRadiusRenderer, attackRadius);
    SetRadius(*_holdRadiusRenderer, holdRadius);
}

void CaptureTargetRadiusViewProxy::SetRadius(Renderer& ring, float radius) const
{
    auto& place = ring.GetTransform();
    if (std::abs(place.LocalScale().x - radius) <= LeastChange)
        return;
    place.SetLocalScale({radius, 1, radius});
    if (radius > 0)
        ring.OwnMaterial()->SetFloat(ShaderPropertyId(_ringThicknessName), _ringThickness / radius);
}

void CaptureTargetRadiusViewProxy::SetState(CaptureStateEnum state)
{
    auto show = [&](Renderer& ring, bool isShown) {
        ring.Node().SetActive(isShown && ring.GetTransform().LocalScale().x > 0);
    };
    const bool isCaptured = state != CaptureStateEnum::NotCaptured;
    show(*_captureRadiusRenderer, !isCaptured);
    show(*_attackRadiusRenderer, isCaptured);
    show(*_holdRadiusRenderer, state == CaptureStateEnum::CapturedPlayer);
    if (isCaptured)
        SetColor(*_attackRadiusRenderer, state == CaptureStateEnum::CapturedFoe ? _foeColor : _friendColor);
}

void CaptureTargetRadiusViewProxy::SetColor(Renderer& ring, const Color& color) const
{
    ring.OwnMaterial()->SetColor(ShaderPropertyId(_radiusColorName), color);
}

void CaptureTargetRadiusViewProxy::Describe(TypeBuilder<CaptureTargetRadiusViewProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_ringThickness),
        FIELD(_radiusColorName),
        FIELD(_ringThicknessName),
        FIELD(_captureRadiusRenderer, .Required = true),
        FIELD(_attackRadiusRenderer, .Required = true),
        FIELD(_holdRadiusRenderer, .Required = true),
        FIELD(_friendColor),
        FIELD(_foeColor),
        FIELD(_root, .Required = true),
    });
}

void CaptureProgressViewProxy::Init(Relationship relationship, float progress)
{
    static const int alphaId = ShaderPropertyId("_Overall_Alpha"), fillId = ShaderPropertyId("_Fill_Factor"),
                     colorId = ShaderPropertyId("_Main_Color");

    if (relationship == _currentRelationship && std::abs(progress - _currentProgress) <= LeastChange)
        return;

    const Color color = GetColorByRelationship(relationship);
    auto& material = *Renderer()->OwnMaterial();
    material.SetFloat(fillId, progress);
    material.SetFloat(alphaId, color.A);
    material.SetColor(colorId, color);
    _currentRelationship = relationship;
    _currentProgress = progress;
}

void CaptureProgressViewProxy::Describe(TypeBuilder<CaptureProgressViewProxy>& type)
{
    type.Define<AFriendFoeColorComponent>({});
}

}
