#include "battle/foundation/components/trigger_components.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Component::Trigger
{

void Describe(Lib::Engine::EnumBuilder<ConeSpreadEmitter::Origin>& values)
{
    values.Define({VALUE(Left), VALUE(Right), VALUE(Centre), VALUE(CentreLeftRight)});
}

bool RepeaterTimer::Update(float fixedTimeStep)
{
    SecondsToFire -= fixedTimeStep;
    return SecondsToFire <= 0 && Fired < Count;
}

void RepeaterTimer::Fire(Lib::Engine::FunctionRef<bool()> onFire)
{
    while (SecondsToFire <= 0 && Fired < Count)
    {
        ++Fired;
        auto goesOn = onFire();
        SecondsToFire += FireRateSeconds;
        if (!goesOn)
            return;
    }
}

ConeSpreadEmitter::ConeSpreadEmitter(std::int32_t count, float spreadAngle, float pauseBetweenProjectiles,
                                     Origin spawnOrigin)
    : Count(count),
      PauseBetweenProjectiles(pauseBetweenProjectiles),
      SpawnOrigin(spawnOrigin),
      AngleIncrease(count > 1 ? spreadAngle / static_cast<float>(count - 1) : 0),
      Fired(0),
      SecondsToFire(0),
      CurrentAngle(spawnOrigin == Origin::Left    ? -spreadAngle / 2
                   : spawnOrigin == Origin::Right ? spreadAngle / 2
                                                  : 0)
{}

bool ConeSpreadEmitter::Update(float fixedTimeStep)
{
    SecondsToFire -= fixedTimeStep;
    return SecondsToFire <= 0 && Fired < Count;
}

void ConeSpreadEmitter::UpdateAngle()
{
    if (SpawnOrigin == Origin::Left)
        CurrentAngle += AngleIncrease;
    else if (SpawnOrigin == Origin::Right)
        CurrentAngle -= AngleIncrease;
    else
        // 0, then one step to the left, one to the right, two to the left...
        CurrentAngle = static_cast<float>((Fired + 1) / 2) * AngleIncrease * (Fired % 2 == 1 ? -1.0f : 1.0f);
}

bool ConeSpreadEmitter::FireOne(Lib::Engine::FunctionRef<bool(float angle)> onFire)
{
    ++Fired;
    auto goesOn = onFire(CurrentAngle);
    UpdateAngle();
    return goesOn;
}

void ConeSpreadEmitter::Fire(Lib::Engine::FunctionRef<bool(float angle)> onFire)
{
    while (SecondsToFire <= 0 && Fired < Count)
    {
        auto goesOn = FireOne(onFire);
        // an even count ends with half a pair
        if (goesOn && SpawnOrigin == Origin::Centre && Fired > 1 && Fired < Count)
            goesOn = FireOne(onFire);
        SecondsToFire += PauseBetweenProjectiles;
        if (!goesOn)
            return;
    }
}

}
