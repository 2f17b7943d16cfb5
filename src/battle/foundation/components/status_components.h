#pragma once

#include "battle/foundation/battle_types.h"

// A status first lives in an entity of its own, its holder. While the holder is active, the fighter it aims
// at carries the status.
namespace Mechanic::Battle::Impl::Shared::Component::Motion::Status
{

template <class TStatus>
struct StatusHolder
{
    TStatus Status;
    // immunity and dodging help against it
    bool IsNegative;
};

// Changes one stat.
template <class TStat>
struct ModifierStatus
{
    float Absolute;
    float Factor;
};

struct ConcentrationStatus
{
    void Serialize(INetworkStream&) {}
};

struct CustomShaderStatus
{
    void Serialize(INetworkStream&) {}
};

struct DamageStatus
{};

struct DodgeStatus
{};

struct HealStatus
{};

struct ImmuneToSpecialDamageStatus
{};

struct ImmuneToStatusesStatus
{};

struct ImmuneToWeaponDamageStatus
{};

struct InvisibilityStatus
{
    void Serialize(INetworkStream&) {}
};

struct InvisibleInBushesStatus
{};

struct ReturnDamageStatus
{};

struct SilenceStatus
{
    void Serialize(INetworkStream&) {}
};

struct StunStatus
{};

struct StatusFeedbackComponent
{
    void Serialize(INetworkStream&) {}
};

struct StatusTarget
{
    void Serialize(INetworkStream&) {}
};

}
