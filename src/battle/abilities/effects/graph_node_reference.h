#pragma once

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

struct GraphNodeReference
{};

}
