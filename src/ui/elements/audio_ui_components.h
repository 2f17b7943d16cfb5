#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Audio
{
class AudioKey;
}

// Give a control the sound of its use, each beside its control.
namespace App::Client::Battle::Audio::UiComponents
{

class AAudioUiComponent : public Lib::Engine::SceneBehaviour
{
public:
    const AudioKey* Key() const { return _audioKey; }

    // Nothing without a key.
    void PlaySound() const;

    static void Describe(Lib::Engine::TypeBuilder<AAudioUiComponent>& type);

protected:
    virtual void Listen(Lib::Basis::Unsubscriber& listening) = 0;

private:
    void OnCreated() override;
    void OnEnabled() override { Listen(_unsubscriber); }
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    AudioKey* _audioKey = nullptr;
    Lib::Basis::Unsubscriber _unsubscriber;
};

class AudioButton final : public AAudioUiComponent
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AudioButton>& type);

private:
    void Listen(Lib::Basis::Unsubscriber& listening) override;
};

class AudioTapOnlyButton final : public AAudioUiComponent
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AudioTapOnlyButton>& type);

private:
    void Listen(Lib::Basis::Unsubscriber& listening) override;
};

// when it is switched on
class AudioToggle final : public AAudioUiComponent
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AudioToggle>& type);

private:
    void Listen(Lib::Basis::Unsubscriber& listening) override;
};

// at each step of a slider that has steps
class AudioSlider final : public AAudioUiComponent
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AudioSlider>& type);

private:
    void Listen(Lib::Basis::Unsubscriber& listening) override;
};

}
