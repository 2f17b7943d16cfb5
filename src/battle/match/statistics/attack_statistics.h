#pragma once

namespace Mechanic::Battle::Impl::Server::Component
{

struct AttackStatistics
{};

}
