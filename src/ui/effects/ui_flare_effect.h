#pragma once

#include "core/struct/ranges.h"
#include "engine/ui/graphics/image.h"

#include <memory>

namespace Lib::Engine::UI
{

// A streak of light that sweeps over its node from right to left, now and then. Kit/Flare is one to lay over things.
class UIFlareEffect final : public SceneBehaviour
{
public:
    enum class Mode
    {
        Image = 0,
        Shader = 10
    };

    enum class BlendMode
    {
        AlphaBlend = 0,
        Additive = 10
    };

    bool IsImageMode() const { return _mode == Mode::Image; }
    bool IsAdditiveBlendMode() const { return _mode == Mode::Shader && _blendMode == BlendMode::Additive; }

    static void Describe(TypeBuilder<UIFlareEffect>& type);

private:
    void OnStarted() override { Init(); }
    void OnEnabled() override;
    void OnDisabled() override { StopFibers(); }

    void Init();
    void ApplyShaderParameters();
    void PlaceFlare(float partOfWay);
    Fiber Sweep();

    // in seconds
    Struct::FloatRange _firstTimeDelay;
    Struct::FloatRange _animationPeriod; // between two sweeps
    float _animationDuration = 0;

    Ref<RectTransform> _flare; // a child with an image, which hangs on the right edge
    Mode _mode = Mode::Image;
    Ref<Sprite> _sprite;

    // for the shader
    BlendMode _blendMode = BlendMode::AlphaBlend;
    Color _color = Color::White();
    float _additiveTransparency = 1;
    float _rotation = 1.25f;
    float _width = 0.145f;
    float _falloff = 0.22f;

    std::unique_ptr<Material> _flareMaterial;
};

void Describe(EnumBuilder<UIFlareEffect::Mode>& values);
void Describe(EnumBuilder<UIFlareEffect::BlendMode>& values);

}
