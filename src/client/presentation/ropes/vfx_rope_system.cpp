#include "client/presentation/ropes/vfx_rope_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/identity/identity.h"
#include "client/presentation/ropes/vfx_rope_proxy.h"

namespace Mechanic::Battle::Impl::Client::System
{

using Component::TagDataFromServer;
using Shared::Component::Identity;
using Shared::Component::Effect::VfxRopeComponent;

void VfxRopeSystem::OnCreate()
{
    _received = MakeQuery().All<TagDataFromServer, Identity, VfxRopeComponent>();
    _shown = MakeQuery().All<VfxRopeProxy>();
}

void VfxRopeSystem::OnUpdate()
{
    _received.ForEach([&](Identity& identity, VfxRopeComponent& ends) {
        auto* rope = FindView<VfxRopeProxy>(identity.Value);
        auto* owner = FindView<IdentityProxy>(ends.OwnerIdentity);
        auto* target = FindView<IdentityProxy>(ends.TargetIdentity);
        if (rope && owner && target)
            rope->Bind(owner->Node(), target->Node());
    });
    _shown.ForEach([](VfxRopeProxy& rope) { rope.UpdateRopeState(); });
}

template <class TProxy>
TProxy* VfxRopeSystem::FindView(std::uint32_t identity)
{
    auto found = _identities.find(identity);
    return found == _identities.end() ? nullptr : EntityManager().Find<TProxy>(found->second);
}

}
