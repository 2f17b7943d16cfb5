#pragma once

#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client::System
{

class DestroyIdentitiesSystem;

// Lets the views of ended effects and sounds play out, and then takes them away.
class DestroyAfterFadeOutSystem final : public ECS::System
{
public:
    // whatever a server says
    static constexpr float LONGEST_FADE_SECONDS = 30;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<DestroyIdentitiesSystem>();
    }

    void OnReconnect() { DestroyAllFading(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override { DestroyAllFading(); }

private:
    void DestroyAllFading();

    ECS::Query _requested;
    ECS::Query _fading;
    ECS::Query _fadingSounds;
};

// A fading effect ends with its last particle.
class DestroyEmptyFadingVfxSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<DestroyAfterFadeOutSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _fading;
};

// Icons end with the view that they belong to.
class DestroyChildSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<DestroyIdentitiesSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _children;
};

}
