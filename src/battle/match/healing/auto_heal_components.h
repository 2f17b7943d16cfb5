#pragma once

namespace Mechanic::Battle::Impl::Server::Component::AutoHeal
{

// On a fighter whose class heals by itself: the seconds without a fight that he must still wait.
struct AutoHealCooldownTimer
{
    float TimeToActivate;
};

// While he heals: the seconds until the next step.
struct HealingTimer
{
    float HealingTime;
};

}
