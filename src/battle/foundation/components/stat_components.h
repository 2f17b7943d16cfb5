#pragma once

#include "battle/foundation/battle_types.h"
#include "config/stats/stat_type.h"

#include <cstdint>

// The sixteen numbers that equipment and statuses change. How: battle/stats/stat_table.h.
namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

using Configs::StatType;

template <class T>
struct StatNumbers
{
    T BaseValue;
    T Value;
    T MaxValue;
    T MinValue;
};

struct Attack : StatNumbers<std::int16_t>
{
    static constexpr auto Type = StatType::Attack;
};

struct AttackWeapon : StatNumbers<float>
{
    static constexpr auto Type = StatType::AttackWeapon;
};

struct CriticalAmount : StatNumbers<float>
{
    static constexpr auto Type = StatType::CriticalAmount;
};

struct CriticalChance : StatNumbers<float>
{
    static constexpr auto Type = StatType::CriticalChance;
};

struct Defence : StatNumbers<std::int16_t>
{
    static constexpr auto Type = StatType::Defence;
};

struct DefenceSkills : StatNumbers<std::int16_t>
{
    static constexpr auto Type = StatType::DefenceSkills;
};

struct DefenceWeapon : StatNumbers<std::int16_t>
{
    static constexpr auto Type = StatType::DefenceWeapon;
};

struct HealthMax : StatNumbers<std::int32_t>
{
    static constexpr auto Type = StatType::HealthMax;

    void Serialize(INetworkStream& stream) { stream.Process(Value); }
};

struct Leech : StatNumbers<float>
{
    static constexpr auto Type = StatType::Leech;
};

struct Mastery : StatNumbers<float>
{
    static constexpr auto Type = StatType::Mastery;
};

struct Resistance : StatNumbers<float>
{
    static constexpr auto Type = StatType::Resistance;
};

struct Soak : StatNumbers<float>
{
    static constexpr auto Type = StatType::Soak;
};

struct SpeedMax : StatNumbers<float>
{
    static constexpr auto Type = StatType::SpeedMax;

    void Serialize(INetworkStream& stream) { stream.Process(Value); }
};

struct VisibilityRadius : StatNumbers<float>
{
    static constexpr auto Type = StatType::VisibilityRadius;

    bool InsideBushes;
    // for so long the bushes don't hide it
    double VisibleInBushesSeconds;

    VisibilityRadius() = default;
    // of what never changes, as chests
    explicit VisibilityRadius(float radius)
        : StatNumbers{radius, radius, radius, radius},
          InsideBushes(),
          VisibleInBushesSeconds()
    {}

    bool InvisibleInBushes() const { return InsideBushes && VisibleInBushesSeconds <= 0; }

    // from how far it can be seen now: in bushes only from the distance that the config sets
    float GetValue() const;

    void Serialize(INetworkStream& stream) { stream.Process(InsideBushes); }
};

struct VisionRadius : StatNumbers<float>
{
    static constexpr auto Type = StatType::VisionRadius;
};

struct Vulnerability : StatNumbers<float>
{
    static constexpr auto Type = StatType::Vulnerability;
};

}
