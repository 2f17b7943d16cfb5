#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/base/function_ref.h"
#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Trigger
{

// Counts the shots of a node. The first one is due at once.
struct RepeaterTimer
{
    float SecondsToFire;
    float FireRateSeconds;
    std::int32_t Count;
    std::int32_t Fired;

    RepeaterTimer() = default;
    RepeaterTimer(float fireRateSeconds, std::int32_t count)
        : SecondsToFire(0),
          FireRateSeconds(fireRateSeconds),
          Count(count),
          Fired(0)
    {}

    // Lets a tick pass, and answers whether a shot is due.
    bool Update(float fixedTimeStep);
    // All shots that are due: several in one tick at a high rate. Ends early when the callback answers false.
    void Fire(Lib::Engine::FunctionRef<bool()> onFire);
    bool IsFinished() const { return Fired == Count; }
};

// Spreads shots over an angle.
struct ConeSpreadEmitter
{
    // where the first one flies
    enum class Origin : std::int32_t
    {
        Left = 0,
        Right = 10,
        // then in pairs, one to each side
        Centre = 20,
        // the same angles one by one
        CentreLeftRight = 30,
    };

    std::int32_t Count;
    float PauseBetweenProjectiles;
    Origin SpawnOrigin;
    float AngleIncrease;
    std::int32_t Fired;
    float SecondsToFire;
    float CurrentAngle;

    ConeSpreadEmitter() = default;
    ConeSpreadEmitter(std::int32_t count, float spreadAngle, float pauseBetweenProjectiles, Origin spawnOrigin);

    bool Update(float fixedTimeStep);
    // The callback gets the angle in degrees.
    void Fire(Lib::Engine::FunctionRef<bool(float angle)> onFire);
    bool IsFinished() const { return Fired == Count; }

private:
    void UpdateAngle();
    bool FireOne(Lib::Engine::FunctionRef<bool(float angle)> onFire);
};

void Describe(Lib::Engine::EnumBuilder<ConeSpreadEmitter::Origin>& values);

// how often the shots of one volley may hit the same entity
struct TriggerHitsLimiter
{
    std::int32_t HitsLimitPerEntity;
};

struct TriggerHitsLimits
{
    static constexpr int InnerCapacity = 4;

    ECS::Entity Entity;
    std::int32_t HitsLeft;
};

struct ShapeContactSettings
{
    std::int32_t MaxContacts;
};

struct TagCollisionTriggerTarget
{};

}
