#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"

// Views move on two clocks. The own fighter's is drawn one fixed step behind the client's time, between his predicted
// states; all others are drawn at the delayed time of the server.
namespace Mechanic::Battle::Impl::Client::System::TransformGroup
{

class RecordTransformFromServerSystem;

// Who has just cast keeps facing that way.
class ApplyDirectionLockSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<TransformSystemGroup>().Before<RecordTransformFromServerSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _locked;
};

// Writes the places of this frame's server data into the histories of their views.
class RecordTransformFromServerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TransformSystemGroup>().Always(); }

    explicit RecordTransformFromServerSystem(const IdentityMap& identities) : _identities(identities) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    float HeightOf(Entity data, Entity view);
    double StampOf(Entity data, Entity view);

    const IdentityMap& _identities;
    ECS::Query _placed;
    float _lastServerTime = 0;
};

class UpdateTransformSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<TransformSystemGroup>().After<RecordTransformFromServerSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _views;
};

// The camera follows in the frame in which its target has moved.
class UpdateCameraPositionSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TransformSystemGroup>().After<UpdateTransformSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;
};

}
