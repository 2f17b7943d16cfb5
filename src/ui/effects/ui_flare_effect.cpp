/*
 * Sets up a flare image, either with a sprite or with a shader material, and moves it across the
 * node again and again. Init chooses the look once at the start, while each enabling starts a
 * Sweep fiber that waits, moves the flare by clock time through PlaceFlare and pauses before the
 * next round. Disabling stops the fiber, so the first delay applies anew after each enabling.
 */
#include "ui/effects/ui_flare_effect.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/render_state.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine::UI
{

void UIFlareEffect::Init()
{
    if (!_flare)
        return;
    // The mode may hold a number outside the enum, for instance from stored data, and the image is
    // then left as it was.
    if (_mode != Mode::Image && _mode != Mode::Shader)
        return Logging::DebugLogger::LogError(
            "UIFlareEffect", Format("Not supported mode {0} of flare {1}", std::to_underlying(_mode), Name()), &Node());

    if (IsImageMode())
        _flareMaterial.reset();
    else
        ApplyShaderParameters();
    auto& image = *_flare->Node().FindComponent<Image>();
    image.SetSprite(IsImageMode() ? _sprite : nullptr);
    image.SetMaterial(_flareMaterial.get());
}

void UIFlareEffect::ApplyShaderParameters()
{
    if (!_flareMaterial)
        _flareMaterial = std::make_unique<Material>(Shader::Find("UI/Flare"));
    auto& material = *_flareMaterial;
    // Everything is cast to float, so the blend factors can go through the same call as the
    // numbers.
    auto set = [&](const char* property, auto value) { material.SetFloat(ShaderPropertyId(property), float(value)); };
    set("_Rotation", _rotation);
    set("_Width", _width);
    set("_Falloff", _falloff);
    material.SetMainColor(_color);

    // Adding sums the flare and what lies behind it. Otherwise alpha weighs the two: white at
    // alpha 0.25 over a grey of 0.5 gives 0.25 + 0.75 * 0.5 = 0.625.
    const bool adds = IsAdditiveBlendMode();
    set("_ZWrite", 0);
    set("_SrcBlend", adds ? BlendFactor::One : BlendFactor::SourceAlpha);
    set("_DstBlend", adds ? BlendFactor::One : BlendFactor::OneMinusSourceAlpha);
    set("_AdditiveTransparency", adds ? _additiveTransparency : 1);
    // Written in both cases, so a material that is used again does not keep the keyword from
    // before.
    material.Keywords().Set("ADDITIVE_MODE", adds);
    material.SetQueue(3000);
}

void UIFlareEffect::OnEnabled()
{
    if (_flare)
        StartFiber(*this, Sweep());
}

// The way is measured in units, like the place that it sets: pixels would end it half way on a small screen.
void UIFlareEffect::PlaceFlare(float partOfWay)
{
    // For a flare 100 wide on a node 400 wide, x runs from 100 to -500 and is -200 half way. Both
    // sizes are read at each call, so a resize during a sweep is followed.
    const float start = _flare->SizeDelta().x;
    const float end = -RectOf(*this).Size().x - start;
    _flare->SetAnchoredPosition({std::lerp(start, end, partOfWay), _flare->AnchoredPosition().y});
}

Fiber UIFlareEffect::Sweep()
{
    // Puts the flare at its start before the first delay, so it does not wait wherever the layout
    // left it.
    PlaceFlare(0);
    co_await Seconds(_firstTimeDelay.RandomInRange());
    for (;;)
    {
        // With a duration of 0 the condition fails at once, so the division is not reached and the
        // flare jumps to its end.
        for (const double start = Clock::Now(); Clock::Now() - start < _animationDuration; co_await NextFrame())
            PlaceFlare(static_cast<float>((Clock::Now() - start) / _animationDuration));
        // The last frame usually falls short of the end, so the final place is set explicitly.
        PlaceFlare(1);
        co_await Seconds(_animationPeriod.RandomInRange());
    }
}

void Describe(EnumBuilder<UIFlareEffect::Mode>& values) { values.Define({VALUE(Image), VALUE(Shader)}); }
void Describe(EnumBuilder<UIFlareEffect::BlendMode>& values) { values.Define({VALUE(AlphaBlend), VALUE(Additive)}); }

void UIFlareEffect::Describe(TypeBuilder<UIFlareEffect>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_firstTimeDelay),
        FIELD(_animationPeriod),
        FIELD(_animationDuration),
        FIELD(_flare),
        FIELD(_mode),
        FIELD(_sprite),
        FIELD(_blendMode),
        FIELD(_color),
        FIELD(_additiveTransparency),
        FIELD(_rotation),
        FIELD(_width),
        FIELD(_falloff),
    });
    // PlaceFlare measures this node's own rectangle.
    type.Needs<RectTransform>();
}

}
