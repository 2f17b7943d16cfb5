#include "client/battle/identities/destroy_identities_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/space_components.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/application_state.h"

namespace Mechanic::Battle::Impl::Client::System
{

using Component::PacketFrameComponent;
using Events::Payload::DestroyIdentityEvent;
using Shared::Component::Identity;

void DestroyIdentitiesSystem::OnCreate()
{
    _dead = MakeQuery().All<Shared::Component::Stats::TagDead, Identity>();
    _destroyed = MakeQuery().All<DestroyIdentityEvent, PacketFrameComponent>();
}

void DestroyIdentitiesSystem::OnUpdate()
{
    _dead.ForEach([&](Identity& identity) { OnRemoveAssociatedObjects.Raise(identity.Value); });

    _destroyed.ForEach([&](DestroyIdentityEvent& event, PacketFrameComponent& frame) {
        _identityToDestroyFrame[event.Identity] = {frame.Value, Time().Elapsed};
        DestroyIdentity(event.Identity, false);
    });

    ForgetOldDestructions();
}

bool DestroyIdentitiesSystem::WasDestroyedAfter(std::uint32_t identity, std::int32_t frame) const
{
    auto found = _identityToDestroyFrame.find(identity);
    return found != _identityToDestroyFrame.end() && frame < found->second.Frame;
}

void DestroyIdentitiesSystem::ForgetOldDestructions()
{
    const double now = Time().Elapsed;
    if (now < _nextForgetting)
        return;

    _nextForgetting = now + 1;
    std::erase_if(_identityToDestroyFrame, [&](auto& entry) { return entry.second.Time < now - MEMORY_SECONDS; });
}

void DestroyIdentitiesSystem::DestroyIdentity(std::uint32_t identity, bool force)
{
    const Entity view = FindView(_clientIdentities, identity);
    _clientIdentities.erase(identity);

    // first, while those that hang on the view are still out of their pools
    OnRemoveAssociatedObjects.Raise(identity);

    if (!force && EntityManager().Has<Shared::Component::DestroyAfterFadeOut>(view))
        EntityManager().Add<Component::DestroyAfterFadeOutRequest>(view);
    else
        DestroyEntity(EntityManager(), view);
}

void DestroyIdentitiesSystem::DestroyEntity(ECS::EntityManager& entities, Entity view)
{
    if (auto* link = entities.Find<ECS::SceneNodeEntity>(view))
        Lib::Engine::Pooling::ObjectPool::ReturnOrDestroy(link->Node());
    entities.DestroyEntity(view);
}

void DestroyIdentitiesSystem::DestroyAllClientIdentities()
{
    if (Lib::Engine::ApplicationState::IsQuitting)
        return;

    // the order decides which node the pools give out next
    std::vector<std::uint32_t> identities;
    for (auto& [identity, view] : _clientIdentities)
        identities.push_back(identity);
    std::ranges::sort(identities);

    for (auto identity : identities)
        DestroyIdentity(identity, true);
    _identityToDestroyFrame.clear();
}

}
