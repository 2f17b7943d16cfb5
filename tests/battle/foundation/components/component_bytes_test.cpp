#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/match/loot/loot_spawn_event.h"
#include "battle/match/spoilers/spoiler_components.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Lib::Engine::Streams::NativeBitOutputStream;

namespace
{

template <class T>
std::string Bytes(T component)
{
    NativeBitOutputStream stream(100);
    component.Serialize(stream);
    return fmt::format("{:02X}", fmt::join(stream.ToArrayAndFlush(), " "));
}

Casting::CastingComponent Cast()
{
    Casting::CastingComponent cast{};
    cast._abilityId = decltype(cast._abilityId)(7);
    cast.TimeLeft = 0.999f;
    cast._abilityType = Impl::Shared::Configs::AbilityType::Maneuver;
    return cast;
}

DeathZone::DeathZone Zone()
{
    DeathZone::DeathZone zone{};
    zone.CurrentIteration = 9;
    zone.LastRadius = 9;
    zone.CurrentRadius = 3;
    zone.NextRadius = 2;
    zone.LastPosition = {9, 9};
    zone.CurrentPosition = {1, -1};
    zone.NextPosition = {0.5f, 0};
    zone.CurrentTimerTimeLeft = 1;
    zone.IsChanging = true;
    return zone;
}

}

// Where the order of the bytes is not that of the fields, or only some travel.
TEST(ComponentBytes, StayAsTheyAre)
{
    struct
    {
        const char* What;
        std::string Actual;
        const char* Expected;
    } cases[] = {
        {"cast", Bytes(Cast()), "07 00 63 00 00 00 02 00 00 00"},
        {"death zone", Bytes(Zone()),
         "64 00 00 00 9C FF FF FF 32 00 00 00 00 00 00 00 2C 01 00 00 C8 00 00 00 00 00 80 3F 01"},
        {"direction lock", Bytes(Aiming::VisualDirectionLock{{1.234f, -0.019f}, 1}), "00 00 80 3F 7B 00 FF FF"},
        {"manual attack",
         Bytes(Aiming::ManualAttack(ResourceId<Impl::Shared::Configs::AbilityConfig>(7),
                                    Impl::Shared::Configs::AbilityType::Skill)),
         "07 00 01 00 00 00"},
        {"capture", Bytes(Mob::CaptureProgressComponent{Entity::Null, 17, -1, 1, 9}),
         "00 00 80 3F 11 00 00 00 FF FF FF FF"},
        {"feedback",
         Bytes(Effect::FeedbackComponent{ResourceId<Impl::Shared::Configs::FeedbackView>(7),
                                         Effect::VfxAttachPlace::Head, 17}),
         "07 00 14 00 00 00 11 00 00 00"},
        {"throw", Bytes(Motion::Space::ThrowToGoal{9, 1, ResourceId<Lib::Engine::CurveConfig>(7), 0}),
         "00 00 80 3F 00 00 00 00 07 00"},
        {"appearing", Bytes(Spawn::InSpawnProcess{1, 9}), "00 00 80 3F"},
        {"flying loot",
         Bytes(Events::Payload::LootSpawnEvent{
             ResourceId<Impl::Shared::Configs::LootConfig>(7), {2.5f, -1.009f}, {0, 1}, 5, 1}),
         "07 00 FA 00 00 00 9C FF FF FF 00 00 00 00 64 00 00 00 05 00 00 00 80 3F"},
    };
    for (auto& c : cases)
        EXPECT_EQ(c.Actual, c.Expected) << c.What;
}
