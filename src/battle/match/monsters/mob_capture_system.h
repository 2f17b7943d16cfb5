#pragma once

#include "battle/foundation/events/server_payloads.h"
#include "battle/match/monsters/mob_system_group.h"

#include <optional>
#include <unordered_map>
#include <vector>

namespace Mechanic::Battle::Events::Impl::Server
{

class EventComponentSystem;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Wakes a dormant monster for the fighter who stays near it long enough.
//
// - While two teams are near, the progress neither grows nor falls.
// - The captive fights for its captor's team until it dies, or he leaves the hold radius, dies or turns astral. Then it
//   is dormant again, and can be captured anew.
class MobCaptureSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MobSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Reason = Events::Payload::ReleaseFromCaptivityEvent::ReasonEnum;

    void EndByDeath(Entity target);
    std::optional<Reason> WhySourceIsAbsent(Entity target, float radius);
    void Advance(Entity target);
    bool IsContested(Entity target);

    void Abort(Entity target, Reason reason);
    void Capture(Entity target);
    void Release(Entity target, Reason reason);

    template <class TEvent>
    void Fire(Entity target, const TEvent& event);

    SpatialBucketSystem* _spatialBucketSystem = nullptr;
    Events::Impl::Server::EventComponentSystem* _events = nullptr;
    ECS::Query _deaths;
    ECS::Query _sourceGroup;
    ECS::Query _captureTargetGroup;
    ECS::Query _releaseTargetGroup;
    ECS::Query _abortTargetGroup;

    // who stood in each target's capture radius at its last check
    std::unordered_map<Entity, std::vector<Entity>> _sourcesInTargetHoldRadius;
    std::vector<Entity> _sources; // in that of the target at hand
};

}
