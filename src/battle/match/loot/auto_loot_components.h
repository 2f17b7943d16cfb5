#pragma once

namespace Mechanic::Battle::Impl::Server::Component::Loot
{

struct AutoLootingComponent
{};

struct TagTimerAutoLootComponent
{};

}
