#include "battle/match/sleep/long_dead_system.h"

#include "battle/foundation/components/life_components.h"
#include "engine/base/date_time.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Stats::TagDead;
using Component::Stats::TagLongDead;
using Lib::Engine::TimeSpan;

static constexpr TimeSpan RecentlyDead{5 * TimeSpan::TicksPerSecond};

void LongDeadSystem::OnCreate()
{
    _recentlyDead = MakeQuery().All<TagDead>().None<TagLongDead>();
    _resurrected = MakeQuery().All<TagLongDead>().None<TagDead>();
}

void LongDeadSystem::OnUpdate()
{
    auto now = Lib::Engine::DateTime::UtcNow().Ticks();
    _recentlyDead.ForEach([&](Entity entity, TagDead& dead) {
        if (TimeSpan(now - dead.Value) > RecentlyDead)
            PostUpdateCommands().Add<TagLongDead>(entity);
    });
    _resurrected.ForEach([&](Entity entity) { PostUpdateCommands().Remove<TagLongDead>(entity); });
}

}
