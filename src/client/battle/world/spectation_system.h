#pragma once

#include "client/battle/world/client_system_groups.h"

namespace Lib::Engine
{
class Transform;
}

namespace Mechanic::Battle::Impl::Client::System
{
class BushesGraphicsSystem;
class CreateIdentitySystem;
class UpdateLootIconVisibilitySystem;
class UpdateTargetingSpoilerSystem;
}

namespace Mechanic::Battle::Impl::Client::System::Teams
{

// Lets the camera follow the player's fighter, or the one that he watches when he is out, and marks that fighter's view
// with TagCameraTarget. The camera cuts when it is another one.
class SpectationSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>()
            .After<TransformSystemGroup, UpdateTargetingSpoilerSystem, UpdateLootIconVisibilitySystem,
                   BushesGraphicsSystem>();
    }

    explicit SpectationSystem(const CreateIdentitySystem& views) : _views(views) {}

    void SetEntityAsCameraTarget(Entity view, Lib::Engine::Transform& transform, bool cuts);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void ChangeCameraTargetByIdentity(std::uint32_t identity);

    const CreateIdentitySystem& _views;
    ECS::Query _targets;
    std::uint32_t _followed = 0; // an identity
};

}
