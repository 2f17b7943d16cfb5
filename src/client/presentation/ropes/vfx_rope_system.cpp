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
    auto& entities = EntityManager();
    _received.ForEach([&](Identity& identity, VfxRopeComponent& ends) {
        auto* rope = entities.Find<VfxRopeProxy>(FindView(_identities, identity.Value));
        auto* owner = entities.Find<IdentityProxy>(FindView(_identities, ends.OwnerIdentity));
        auto* target = entities.Find<IdentityProxy>(FindView(_identities, ends.TargetIdentity));
        if (rope && owner && target)
            rope->Bind(owner->Node(), target->Node());
    });
    _shown.ForEach([](VfxRopeProxy& rope) { rope.UpdateRopeState(); });
}

}
