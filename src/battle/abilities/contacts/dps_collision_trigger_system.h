#pragma once

#include "battle/foundation/world/system_groups.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Lets shapes hit those who stay in them, each at most once per second.
class DPSCollisionTriggerSystem final : public ECS::System
{
public:
    static constexpr float TRIGGER_PERIOD = 1;

    // runs without a contact too, to forget shapes that are gone
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().Always(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct LastHit
    {
        Entity Shape;
        Entity Target;
        double Time;
    };

    void ProcessStay(Entity target, Entity shape);
    void DestroyUnusedEntries();

    ECS::Query _stays;
    EffectSystem* _effectSystem = nullptr;
    // by shape, then target
    std::vector<LastHit> _lastHits;
};

}
