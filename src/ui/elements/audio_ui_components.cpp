#include "ui/elements/audio_ui_components.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "ui/elements/tap_only_button.h"

namespace App::Client::Battle::Audio::UiComponents
{

using namespace Lib::Engine;
using Lib::Basis::AddTo;
using Lib::Basis::Unsubscriber;

void AAudioUiComponent::OnCreated()
{
    if (!_audioKey)
        Logging::DebugLogger::LogError(
            "Audio", Format("Audio Key is null in {0} {1}", Whole().Class->Name, Node().Name()), &Node());
}

void AAudioUiComponent::PlaySound() const
{
    if (_audioKey)
        _audioKey->GetAudioData().Play();
}

void AAudioUiComponent::Describe(TypeBuilder<AAudioUiComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(_audioKey, .IsMain = true, .Required = true)});
    type.OnePerNode();
}

void AudioButton::Listen(Unsubscriber& listening)
{
    if (auto button = Node().FindComponent<Button>())
        AddTo(button->OnClick().Add({this, &AudioButton::PlaySound}), listening);
}

void AudioButton::Describe(TypeBuilder<AudioButton>& type) { type.Define<AAudioUiComponent>({}); }

void AudioTapOnlyButton::Listen(Unsubscriber& listening)
{
    AddTo(Node().FindComponent<UI::Elements::TapOnlyButton>()->OnTap.Add({this, &AudioTapOnlyButton::PlaySound}),
          listening);
}

void AudioTapOnlyButton::Describe(TypeBuilder<AudioTapOnlyButton>& type)
{
    type.Needs<UI::Elements::TapOnlyButton>();
    type.Define<AAudioUiComponent>({});
}

void AudioToggle::Listen(Unsubscriber& listening)
{
    auto play = [this](bool isOn) {
        if (isOn)
            PlaySound();
    };
    AddTo(Node().FindComponent<Toggle>()->OnValueChanged().Add(play), listening);
}

void AudioToggle::Describe(TypeBuilder<AudioToggle>& type)
{
    type.Needs<Toggle>();
    type.Define<AAudioUiComponent>({});
}

void AudioSlider::Listen(Unsubscriber& listening)
{
    auto& slider = *Node().FindComponent<Slider>();
    auto play = [this, &slider](float) {
        if (slider.HasWholeNumbers())
            PlaySound();
    };
    AddTo(slider.OnValueChanged().Add(play), listening);
}

void AudioSlider::Describe(TypeBuilder<AudioSlider>& type)
{
    type.Needs<Slider>();
    type.Define<AAudioUiComponent>({});
}

}
