#include "ui/elements/control_companions.h"

#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"

namespace Lib::Engine::UI::Elements
{

void SliderValueToText::OnEnabled()
{
    auto& slider = *Node().FindComponent<Slider>();
    Show(slider.Value());
    _listener = slider.OnValueChanged().Add({this, &SliderValueToText::Show});
}

void SliderValueToText::Show(float value)
{
    if (_text)
        _text->SetCaption(Format(_format, value));
}

void SliderValueToText::Describe(TypeBuilder<SliderValueToText>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text), FIELD(_format)});
    type.Needs<Slider>();
}

void SyncActiveState::Switch(bool isActive)
{
    for (auto& node : _objects)
        if (node && !node->IsEnding())
            node->SetActive(isActive);
}

void SyncActiveState::Describe(TypeBuilder<SyncActiveState>& type) { type.Define<SceneBehaviour>({FIELD(_objects)}); }

void AButtonAction::OnEnabled()
{
    _listener = Node().FindComponent<Button>()->OnClick().Add({this, &AButtonAction::OnClick});
}

void AButtonAction::Describe(TypeBuilder<AButtonAction>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Button>();
}

void OpenUrlButton::OnClick() { Device::OpenAddress(_url); }

void OpenUrlButton::Describe(TypeBuilder<OpenUrlButton>& type) { type.Define<AButtonAction>({FIELD(_url)}); }

}
