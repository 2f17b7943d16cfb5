/*
 * Each tick ends the captures of monsters that died, then those whose source is gone, and lets the
 * others grow. CaptureProgressComponent on the target names the source through all of this and
 * outlasts the capture itself; TagCaptured tells a finished capture from a running one, and so
 * decides which query picks the target and whether its end is an abort or a release. The fighters
 * found near each target are kept until its next check, to tell newcomers from those who were
 * there before.
 */
#include "battle/match/monsters/mob_capture_system.h"

#include "battle/actors/monster_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Mob;
using namespace Component::Stats;
using namespace Events::Payload;
using Component::Identity;
using Component::Actor::ActorIdComponent;
using Component::Space::TransformComponent;
using Component::Spawn::KillsOwner;
using Component::Teams::TeamId;
using Configs::Actor::MonsterConfig;

// Stands for an entity without TeamId, and is also what Release writes into one, so both count as
// the same team in IsContested.
static constexpr std::int32_t NoTeam = -1;

static std::int32_t TeamOf(const ECS::EntityManager& entities, Entity fighter)
{
    auto* team = entities.Find<TeamId>(fighter);
    return team ? team->Id : NoTeam;
}

// Null when the actor's config is of another kind; Capture and Release then skip what concerns
// monsters only. The actor must have an ActorIdComponent, which the target queries ask for and
// EndByDeath checks.
static const MonsterConfig* MonsterConfigOf(const ECS::EntityManager& entities, Entity actor)
{
    return dynamic_cast<const MonsterConfig*>(entities.Get<ActorIdComponent>(actor).Value.Resource());
}

template <class TEvent>
void MobCaptureSystem::Fire(Entity target, const TEvent& event)
{
    _events->FireEvent(event, target, Events::Impl::Server::EventClientImportance::NotImportant);
}

void MobCaptureSystem::OnCreate()
{
    const auto targets = ECS::Archetype::Of<ActorIdComponent, TransformComponent, CaptureTargetComponent>();
    _captureTargetGroup = MakeQuery().All(targets).None<TagCaptured>();
    // Disabled targets are included here and in the abort query, but not among those to capture.
    // One that is disabled halfway can't gain progress, yet its capture still ends, and its
    // captor's count is still lowered.
    _releaseTargetGroup = MakeQuery().All(targets).All<TagCaptured, CaptureProgressComponent>().IncludeDisabled();
    _abortTargetGroup = MakeQuery().All(targets).All<CaptureProgressComponent>().None<TagCaptured>().IncludeDisabled();
    _deaths = MakeQuery().All<DeathEvent>();
    // These conditions match those in WhySourceIsAbsent. If they differed, a fighter could hold a
    // capture that he isn't allowed to begin, or the reverse.
    _sourceGroup =
        MakeQuery().All<CaptureSourceComponent, TransformComponent, Identity>().None<InAstralWorld, TagDead>();

    _events = &Lib::Engine::Deref(World().FindSystem<Events::Impl::Server::EventComponentSystem>());
    _spatialBucketSystem = &Lib::Engine::Deref(World().FindSystem<SpatialBucketSystem>());
    _spatialBucketSystem->RegisterGroups({_sourceGroup});
}

void MobCaptureSystem::OnUpdate()
{
    // Deaths come first, and drop the progress at once. The two queries below then no longer match
    // the target, so it gets no second event and its captor's count isn't lowered twice.
    _deaths.ForEach([&](DeathEvent& death) { EndByDeath(death.Subject); });

    // A running capture is bound to CaptureRadius, a finished one to HoldRadius. Abort and Release
    // read the progress, so its removal comes after them.
    _abortTargetGroup.ForEach([&](Entity target, CaptureTargetComponent& settings) {
        if (auto reason = WhySourceIsAbsent(target, settings.CaptureRadius))
        {
            Abort(target, *reason);
            PostUpdateCommands().Remove<CaptureProgressComponent>(target);
        }
    });

    _releaseTargetGroup.ForEach([&](Entity target, CaptureTargetComponent& settings) {
        if (auto reason = WhySourceIsAbsent(target, settings.HoldRadius))
        {
            Release(target, *reason);
            PostUpdateCommands().Remove<CaptureProgressComponent>(target);
        }
    });

    _captureTargetGroup.ForEach([&](Entity target) { Advance(target); });
}

void MobCaptureSystem::EndByDeath(Entity target)
{
    auto& entities = EntityManager();
    // A death can concern an entity that takes no part in a capture. A second death event for the
    // same target finds no progress and does nothing.
    if (!entities.Has<ActorIdComponent>(target) || !entities.Has<CaptureProgressComponent>(target))
        return;

    if (entities.Has<TagCaptured>(target))
        Release(target, Reason::TargetDeath);
    else
        Abort(target, Reason::TargetDeath);
    entities.Remove<CaptureProgressComponent>(target);
}

// Empty while the source still counts. The target must have a progress. A source exactly at the
// radius is still present, and one beyond it gives SourceLeftHoldRadius even when the radius
// passed is the capture radius.
std::optional<MobCaptureSystem::Reason> MobCaptureSystem::WhySourceIsAbsent(Entity target, float radius)
{
    auto& entities = EntityManager();
    Entity source = entities.Get<CaptureProgressComponent>(target).SourceEntity;
    auto* place = entities.Find<TransformComponent>(source);
    if (!place || entities.Has<ECS::Disabled>(source) || entities.Has<TagDead>(source) ||
        entities.Has<InAstralWorld>(source))
        return Reason::SourceDeath;
    if (glm::distance(place->Position, entities.Get<TransformComponent>(target).Position) > radius)
        return Reason::SourceLeftHoldRadius;
    return {};
}

void MobCaptureSystem::Advance(Entity target)
{
    auto& entities = EntityManager();
    auto& settings = entities.Get<CaptureTargetComponent>(target);
    _sources.clear();
    _spatialBucketSystem->FindInRadius(_sourceGroup, entities.Get<TransformComponent>(target).Position,
                                       settings.CaptureRadius, _sources);
    bool isContested = IsContested(target);
    // Stored only after IsContested has compared the new list with the old one; earlier, nobody
    // would be a newcomer and no contest would be reported. An empty or contested list is stored
    // too, so a fighter who leaves and comes back is new again.
    _sourcesInTargetHoldRadius[target] = _sources;
    if (_sources.empty() || isContested)
        return;

    auto* progress = entities.Find<CaptureProgressComponent>(target);
    // A capture belongs to the source who began it: teammates who join neither speed it up nor
    // take it over while he is among those found. A new one starts at 0 and gains nothing in this
    // tick.
    if (!progress || std::ranges::count(_sources, progress->SourceEntity) == 0)
    {
        Entity first = _sources.front();
        entities.Add(target, CaptureProgressComponent{first, entities.Get<Identity>(first).Value,
                                                      TeamOf(entities, first), 0, float(Time().Elapsed)});
        return;
    }

    // With a CaptureTime of 2 and a Delta of 0.05, each tick adds 0.025, so it takes about 40
    // ticks. The cap makes the last value exactly 1, which the comparison below relies on.
    progress->Progress = std::min(1.0f, progress->Progress + Time().Delta / settings.CaptureTime);
    if (progress->Progress == 1)
        Capture(target);
}

// Also reports each newcomer who is against those that were here first, in whatever order they are found.
bool MobCaptureSystem::IsContested(Entity target)
{
    if (_sources.empty())
        return false;

    auto& known = _sourcesInTargetHoldRadius[target];
    // The team that counts as first is that of a source already known, or of the first one found
    // if none is. Say A of team 1 was known and the search now gives B of team 2, then A: the
    // holder is A, so B is the contestant and is reported. In the next tick B is known, so the
    // contest goes on without another event.
    auto holder = std::ranges::find_first_of(_sources, known);
    auto team = TeamOf(EntityManager(), holder != _sources.end() ? *holder : _sources.front());

    bool isContested = false;
    for (Entity source : _sources)
    {
        if (TeamOf(EntityManager(), source) == team)
            continue;
        isContested = true;
        if (std::ranges::count(known, source) == 0)
            Fire(target, ContestCaptureEvent{source});
    }
    return isContested;
}

// Only sends the event. The callers remove the progress, and must do so afterwards.
void MobCaptureSystem::Abort(Entity target, Reason reason)
{
    auto& progress = EntityManager().Get<CaptureProgressComponent>(target);
    Fire(target, AbortCaptureEvent{progress.SourceEntity, progress.GetDuration(Time().Elapsed), reason});
}

// The progress stays on the target, since the hold check and Release take the captor from it.
void MobCaptureSystem::Capture(Entity target)
{
    auto& entities = EntityManager();
    auto& progress = entities.Get<CaptureProgressComponent>(target);
    Entity source = progress.SourceEntity;

    PostUpdateCommands().Add<TagCaptured>(target);
    // Release takes this back. The source was found through _sourceGroup, so it has the component.
    entities.Get<CaptureSourceComponent>(source).NumCaptured++;
    if (entities.Has<TeamId>(target) && entities.Has<TeamId>(source))
        entities.Set(target, entities.Get<TeamId>(source));

    if (auto* monster = MonsterConfigOf(entities, target))
    {
        // A radius that is already there is kept. Release removes it only from monsters that
        // aren't aggressive by config.
        if (!entities.Has<AggressionRadius>(target))
            entities.Add(target, AggressionRadius{monster->AggressionRadius, 0});
        if (auto* maximum = entities.Find<HealthMax>(target))
            entities.Set(target, Health{maximum->Value});
        // what ended its last life would end this one at once
        entities.Remove<TagInstantDeath>(target);
        // The brain and the strategies pick only monsters with TagAlive, so this is what sets the
        // captive in motion, and its removal in Release is what stops it.
        entities.Add(target, TagAlive{.SkipDeadTag = true});
        entities.Add(target, KillsOwner{source});
    }
    Fire(target, CaptureEvent{source, progress.GetDuration(Time().Elapsed)});
}

void MobCaptureSystem::Release(Entity target, Reason reason)
{
    auto& entities = EntityManager();
    Entity source = entities.Get<CaptureProgressComponent>(target).SourceEntity;

    PostUpdateCommands().Remove<TagCaptured>(target);
    // The captor may have lost his components by now, as a source without a place also leads here,
    // so his count is lowered only if it still exists.
    if (auto* captor = entities.Find<CaptureSourceComponent>(source))
        captor->NumCaptured--;
    if (auto* team = entities.Find<TeamId>(target))
        team->Id = NoTeam;

    if (auto* monster = MonsterConfigOf(entities, target))
    {
        if (!monster->IsAggressive)
            entities.Remove<AggressionRadius>(target);
        entities.Remove<TagAlive>(target);
        entities.Remove<KillsOwner>(target);
    }
    Fire(target, ReleaseFromCaptivityEvent{source, reason});
}

}
