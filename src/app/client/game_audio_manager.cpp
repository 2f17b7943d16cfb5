#include "app/client/game_audio_manager.h"

#include "app/client/client_app.h"
#include "engine/audio/audio_mixer.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <cmath>

namespace App::Client
{

using namespace Lib::Engine;

void GameAudioManager::OnStarted()
{
    const auto& settings = ClientApp::Instance().Settings;
    _unsubscriber.Add(settings.AudioVolume.Follow({this, &GameAudioManager::SetVolume}));
    _unsubscriber.Add(settings.EnableAudio.Follow({this, &GameAudioManager::OnAudioSwitched}));
    OnAudioSwitched(settings.EnableAudio);
}

void GameAudioManager::SetVolume(float volume)
{
    _mixer->SetParameter(_volumeParameter, std::log10(std::clamp(volume, 0.0001f, 1.0f)) * -zeroVolume * 0.25f);
}

void GameAudioManager::OnAudioSwitched(bool isOn)
{
    SetVolume(isOn ? ClientApp::Instance().Settings.AudioVolume.Value() : 0);
}

void GameAudioManager::Describe(TypeBuilder<GameAudioManager>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mixer, .Required = true), FIELD(_volumeParameter), FIELD(zeroVolume)});
}

}
