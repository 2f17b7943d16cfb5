#include "ui/views/value_views.h"

namespace Lib::Engine::UI::View
{

void ColorToGraphicColorView::Describe(TypeBuilder<ColorToGraphicColorView>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Graphic>();
}

void SpriteToImageView::Describe(TypeBuilder<SpriteToImageView>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Image>();
}

void FloatToFillView::Describe(TypeBuilder<FloatToFillView>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Image>();
}

void FloatToSliderValueView::Init(const float& value)
{
    GetComponent().SetNormalizedValue((value - _remapRange.Min) / (_remapRange.Max - _remapRange.Min));
}

void FloatToSliderValueView::Describe(TypeBuilder<FloatToSliderValueView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_remapRange)});
    type.Needs<Slider>();
}

void ActionToButtonClickView::OnCreated()
{
    _listening = GetComponent().OnClick().Add({this, &ActionToButtonClickView::OnClick});
}

void ActionToButtonClickView::OnClick()
{
    if (_action)
        _action();
}

void ActionToButtonClickView::Describe(TypeBuilder<ActionToButtonClickView>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Button>();
}

void ActionFloatToSliderValueChangedView::OnCreated()
{
    _listening = GetComponent().OnValueChanged().Add({this, &ActionFloatToSliderValueChangedView::OnValueChanged});
}

void ActionFloatToSliderValueChangedView::OnValueChanged(float value)
{
    if (_action)
        _action(value);
}

void ActionFloatToSliderValueChangedView::Describe(TypeBuilder<ActionFloatToSliderValueChangedView>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Slider>();
}

}
