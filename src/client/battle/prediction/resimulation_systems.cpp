/*
 * Catches up after a server state. The first system finds the fighter without TagReplay, tags him
 * again and marks the whole history as not simulated; the second then runs the prediction group
 * for these commands within the same frame. Without a new state the tag is still there, and just
 * the commands not yet simulated are run.
 */
#include "client/battle/prediction/resimulation_systems.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/checked.h"
#include "engine/base/numbers.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component::Snapshot;
using Shared::Component::Stats::TagDead;
using Shared::Component::Stats::TagKnockedDown;

void InitReplayDataSystem::OnCreate()
{
    _overwritten = MakeQuery().All<TagMainPlayer>().None<Component::TagReplay, TagDead, TagKnockedDown>();
}

void InitReplayDataSystem::OnUpdate()
{
    _overwritten.ForEach([&](Entity fighter) {
        // Left out, this would let the query match in each frame and replay the history every
        // time.
        EntityManager().Add<Component::TagReplay>(fighter);
        EntityManager().Add<Component::ClientTime>(fighter).Value = Time().Elapsed;
        for (auto& entry : _history.CommandsSnapshotHistory())
            entry.IsSimulated = false;
        if (_history.Plot)
            PlotServerState(fighter);
    });
}

void InitReplayDataSystem::PlotServerState(Entity fighter)
{
    auto* frame = EntityManager().Find<LastAcknowledgedFrameComponent>(fighter);
    auto* transform = EntityManager().Find<Shared::Component::Space::TransformComponent>(fighter);
    if (frame && transform)
        _history.Plot->Acknowledged.Add(
            {Lib::Engine::TruncTo<std::int32_t>(std::abs(double(frame->Value))), transform->Position});
}

void SimulateReplayGroupSystem::OnCreate()
{
    RequireSingleton<TagMainPlayer>();
    _step = &Lib::Engine::Deref(World().FindSystem<ReplaySystemGroup>());
}

// Bounded by the index, since a step without a predictable fighter marks nothing. With five
// entries, two of them acknowledged, the first step leaves three and applies the first, and i = 1
// and 2 apply the others.
void SimulateReplayGroupSystem::OnUpdate()
{
    // The first step drops what is acknowledged, so the history shrinks meanwhile.
    for (std::size_t i = 0; i < _history.CommandsSnapshotHistory().size(); ++i)
        if (!_history.CommandsSnapshotHistory()[i].IsSimulated)
            _step->Update();
}

}
