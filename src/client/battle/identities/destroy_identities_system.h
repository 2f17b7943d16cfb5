#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "engine/base/event_list.h"

namespace Mechanic::Battle::Impl::Client::System
{

// Gives the views of objects that the server has ended back to their pools, or lets them fade first.
class DestroyIdentitiesSystem final : public ECS::System
{
public:
    // for so long, at least, a late snapshot brings no object back; no packet is on its way longer
    static constexpr double MEMORY_SECONDS = 5;

    // For icons, arrows and panels: the object with this identity is gone, or dead. It may be told many times.
    Lib::Engine::EventList<std::uint32_t> OnRemoveAssociatedObjects;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup>().Always();
    }

    explicit DestroyIdentitiesSystem(IdentityMap& identities) : _clientIdentities(identities) {}

    // whether data of this frame is older than the object's end
    bool WasDestroyedAfter(std::uint32_t identity, std::int32_t frame) const;

    // The server will tell of everything again.
    void OnReconnect() { DestroyAllClientIdentities(); }

    // at once, without fading
    void DestroyAllClientIdentities();

    // The one way in which a view ends. Pooled nodes below it go with it.
    static void DestroyEntity(ECS::EntityManager& entities, Entity view);

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override { DestroyAllClientIdentities(); }

private:
    struct Destruction
    {
        std::int32_t Frame;
        double Time;
    };

    void DestroyIdentity(std::uint32_t identity, bool force);
    void ForgetOldDestructions();

    IdentityMap& _clientIdentities;
    std::pmr::unsynchronized_pool_resource _memory;
    std::pmr::unordered_map<std::uint32_t, Destruction> _identityToDestroyFrame{4096, &_memory};
    double _nextForgetting = 0;
    ECS::Query _dead;
    ECS::Query _destroyed;
};

}
