#include "client/battle/identities/identity_proxy.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Client
{

void IdentityProxy::Describe(Lib::Engine::TypeBuilder<IdentityProxy>& type)
{
    type.Define<Lib::Engine::SceneBehaviour>({FIELD(Value)});
}

}
