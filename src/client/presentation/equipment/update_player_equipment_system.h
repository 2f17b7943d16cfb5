#pragma once

#include "client/battle/identities/create_identity_system.h"

namespace Mechanic::Battle::Impl::Client::System
{

// Lets each player's view wear what the server says he has.
class UpdatePlayerEquipmentSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>(); }

    explicit UpdatePlayerEquipmentSystem(const CreateIdentitySystem& views) : _views(views) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const CreateIdentitySystem& _views;
    ECS::Query _equipped;
};

}
