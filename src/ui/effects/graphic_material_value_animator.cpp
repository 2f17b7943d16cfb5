/*
 * Reads, sets and tweens one float of a graphic's material. All access goes through OwnMaterial,
 * which makes a private copy at first use, so other graphics that share the material do not
 * change.
 */
#include "ui/effects/graphic_material_value_animator.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI
{

Material& GraphicMaterialValueAnimator::OwnMaterial()
{
    if (_material)
        return *_material;
    // The node must have a Graphic if none was assigned, as the result is used untested.
    if (!_graphic)
        _graphic = Node().FindComponent<Graphic>();
    const auto shared = _graphic->GetMaterial();
    _material = shared ? shared->Copy() : std::make_unique<Material>(Shader::Find("UI/Default"));
    // The graphic gets a plain pointer while this object keeps ownership, which is why OnDestroyed
    // has to take it away again.
    _graphic->SetMaterial(_material.get());
    return *_material;
}

float GraphicMaterialValueAnimator::GetValue() { return OwnMaterial().GetFloat(ShaderPropertyId(_paramName)); }
void GraphicMaterialValueAnimator::SetValue(float value)
{
    OwnMaterial().SetFloat(ShaderPropertyId(_paramName), value);
}

void GraphicMaterialValueAnimator::Animate(float initialValue, float targetValue, const Delegate<void()>& onComplete)
{
    SetValue(initialValue);
    Animate(targetValue, onComplete);
}

void GraphicMaterialValueAnimator::Animate(float targetValue, const Delegate<void()>& onComplete)
{
    using Self = GraphicMaterialValueAnimator;
    // The old tween is stopped first, or two of them would write the same value.
    _animation.Kill();
    _animation.SetTween(TweenTo(*this, &Self::GetValue, &Self::SetValue, targetValue, _animationTime)
                            .SetEase(_ease)
                            .OnComplete(onComplete));
}

void GraphicMaterialValueAnimator::OnDestroyed()
{
    // Without a copy the graphic still has its shared material, which must stay.
    if (_graphic && _material)
        _graphic->SetMaterial(nullptr);
}

void GraphicMaterialValueAnimator::Describe(TypeBuilder<GraphicMaterialValueAnimator>& type)
{
    type.Define<SceneBehaviour>({FIELD(_graphic), FIELD(_animationTime), FIELD(_paramName), FIELD(_ease)});
}

}
