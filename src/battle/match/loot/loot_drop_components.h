#pragma once

namespace Mechanic::Battle::Impl::Server::Component::Loot
{

struct LootContainer
{};

struct OnDeathEffect
{};

struct LootCategory
{};

}
