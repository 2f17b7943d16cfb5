#pragma once

namespace Mechanic::Battle::Impl::Shared::Component::Collider
{

// outlives its entity, until the collider that it leads to is removed too
struct EngineColliderStateComponent
{};

}
