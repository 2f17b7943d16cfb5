#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace Mechanic::Battle::Events::Payload
{

// A fighter has lost or regained health.
struct HealthChangedEvent
{
    enum EventParams : std::uint8_t
    {
        None = 0,
        Crit = 1,
        Heal = 2,
        Dps = 4,
        Self = 8,
        Friend = 16,
        Enemy = 32,
    };

    struct Kind
    {
        bool IsCrit = false;
        bool IsHeal = false;
        bool IsDps = false;
    };

    Entity TargetEntity;
    std::int32_t HealthDelta;
    std::uint8_t _params;

    HealthChangedEvent() = default;
    HealthChangedEvent(Entity target, std::int32_t delta, const Kind& kind)
        : TargetEntity(target),
          HealthDelta(delta),
          _params(None)
    {
        Set(Crit, kind.IsCrit);
        Set(Heal, kind.IsHeal);
        Set(Dps, kind.IsDps);
    }

    std::uint8_t EventParam() const { return _params; }

    bool IsCrit() const { return _params & Crit; }
    bool IsHeal() const { return _params & Heal; }
    bool IsDps() const { return _params & Dps; }

    // What the target is to the player who receives the event.
    bool IsSelf() const { return _params & Self; }
    bool IsFriend() const { return _params & Friend; }
    bool IsEnemy() const { return _params & Enemy; }
    void SetSelf(bool value) { Set(Self, value); }
    void SetFriend(bool value) { Set(Friend, value); }
    void SetEnemy(bool value) { Set(Enemy, value); }

    void Serialize(INetworkStream& stream)
    {
        stream.Process(HealthDelta);
        stream.Process(_params);
    }

private:
    void Set(EventParams flag, bool value)
    {
        _params = static_cast<std::uint8_t>(value ? _params | flag : _params & ~flag);
    }
};

}
