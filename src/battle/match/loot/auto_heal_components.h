#pragma once

namespace Mechanic::Battle::Impl::Server::Component::AutoHeal
{

struct AutoHealCooldownTimer
{};

struct HealingTimer
{};

}
