#pragma once

#include "battle/foundation/battle_types.h"

// The sixteen numbers that equipment and statuses change.
namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

struct Attack
{};

struct AttackWeapon
{};

struct CriticalAmount
{};

struct CriticalChance
{};

struct Defence
{};

struct DefenceSkills
{};

struct DefenceWeapon
{};

struct HealthMax
{
    void Serialize(INetworkStream&) {}
};

struct Leech
{};

struct Mastery
{};

struct Resistance
{};

struct Soak
{};

struct SpeedMax
{
    void Serialize(INetworkStream&) {}
};

struct VisibilityRadius
{
    void Serialize(INetworkStream&) {}
};

struct VisionRadius
{};

struct Vulnerability
{};

}
