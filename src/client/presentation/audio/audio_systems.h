#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "engine/audio/audio_listener.h"
#include "engine_support/profiling/profiled_component_system.h"

namespace App::Client::Battle::Audio
{

// The sounds of what the server tells: who is hurt, dies or is raised, and what the followed player picks up.
class AudioEventsSystem final : public Graphics::Profiling::ProfiledComponentSystem
{
public:
    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::InitializationSystemGroup>()
            .After<Mechanic::Battle::Impl::Client::System::SynchronizationSystemGroup>();
    }

    explicit AudioEventsSystem(const Mechanic::Battle::Impl::Client::IdentityMap& identities) : _identities(identities)
    {}

protected:
    void OnCreate() override;
    std::string_view Tag() const override { return "AudioEventsSystem"; }
    void ProfiledUpdate() override;

private:
    const Mechanic::Battle::Impl::Client::IdentityMap& _identities;
    Lib::Engine::ECS::Query _damage;
    Lib::Engine::ECS::Query _deaths;
    Lib::Engine::ECS::Query _pickedLoot;
    Lib::Engine::ECS::Query _down;
    Lib::Engine::ECS::Query _standing;
};

// The player's ears are where the followed fighter stands, not at the camera high above him.
class AudioListenerSystem final : public Graphics::Profiling::ProfiledComponentSystem
{
public:
    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>()
            .After<Mechanic::Battle::Impl::Client::System::TransformSystemGroup>();
    }

protected:
    void OnCreate() override;
    std::string_view Tag() const override { return "AudioListenerSystem"; }
    void ProfiledUpdate() override;
    void OnDestroy() override;

private:
    void MakeListener();

    Lib::Engine::Ref<Lib::Engine::AudioListener> _listener;
};

}
