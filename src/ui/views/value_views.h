#pragma once

#include "core/struct/ranges.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/image.h"
#include "ui/views/a_single_component_view.h"
#include "ui/views/i_initializable.h"

// Binders that hand their value on to a graphic or a control.

namespace Lib::Engine::UI::View
{

class ColorToGraphicColorView final : public ASingleComponentView<Graphic>, public IInitializable<Color>
{
public:
    void Init(const Color& value) override { GetComponent().SetColor(value); }

    static void Describe(TypeBuilder<ColorToGraphicColorView>& type);
};

class SpriteToImageView final : public ASingleComponentView<Image>, public IInitializable<Ref<Sprite>>
{
public:
    void Init(const Ref<Sprite>& value) override { GetComponent().SetSprite(value); }

    static void Describe(TypeBuilder<SpriteToImageView>& type);
};

class FloatToFillView final : public ASingleComponentView<Image>, public IInitializable<float>
{
public:
    void Init(const float& value) override { GetComponent().SetFillAmount(value); }

    static void Describe(TypeBuilder<FloatToFillView>& type);
};

class FloatToSliderValueView final : public ASingleComponentView<Slider>, public IInitializable<float>
{
public:
    void Init(const float& value) override;

    static void Describe(TypeBuilder<FloatToSliderValueView>& type);

private:
    Struct::FloatRange _remapRange{0, 1}; // the values at the slider's ends
};

class ActionToButtonClickView final : public ASingleComponentView<Button>, public IInitializable<Delegate<void()>>
{
public:
    void Init(const Delegate<void()>& action) override { _action = action; }

    static void Describe(TypeBuilder<ActionToButtonClickView>& type);

private:
    void OnCreated() override;
    void OnDestroyed() override { _listening.Dispose(); }
    void OnClick();

    Delegate<void()> _action;
    Subscription _listening;
};

class ActionFloatToSliderValueChangedView final : public ASingleComponentView<Slider>,
                                                  public IInitializable<Delegate<void(float)>>
{
public:
    void Init(const Delegate<void(float)>& action) override { _action = action; }

    static void Describe(TypeBuilder<ActionFloatToSliderValueChangedView>& type);

private:
    void OnCreated() override;
    void OnDestroyed() override { _listening.Dispose(); }
    void OnValueChanged(float value);

    Delegate<void(float)> _action;
    Subscription _listening;
};

}
