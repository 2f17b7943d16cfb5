#pragma once

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

// scratch of one pass over one stat
struct StatBonus
{};

}
