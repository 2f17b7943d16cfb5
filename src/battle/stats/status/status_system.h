#pragma once

#include "battle/foundation/world/system_groups.h"
#include "battle/stats/status/status_type.h"
#include "engine/base/ordered_map.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Lets fighters carry the statuses that holders put on them.
//
// - Of several holders of one type the oldest wins. The others take over when it ends.
// - Who dodges the holder's caster doesn't carry its status for that time.
// - Immunity ends negative holders, except that those whose effect still keeps them wait, disabled, for its end.
// - The dead keep what they have.
class AStatusSystem : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<StatusSystemGroup>(); }

protected:
    explicit AStatusSystem(StatusType type) : _type(type) {}

    void OnCreate() override;
    void OnUpdate() override;

private:
    void TriggerStatusActivate();
    void FindBestStatus();
    void UpdateStatus();
    bool IsTargetDodged(Entity effect, Entity target);
    bool IsNegative(Entity holder);

    StatusType _type;
    // The winners' statuses. They lie in the holders, whose memory stays for the whole update.
    Lib::Engine::Map<Entity, const void*> _playerToStatus;
    ECS::Query _statusHolderGroup;
    ECS::Query _disabledStatusHolders;
    ECS::Query _playerWithStatusGroup;
};

template <class TStatus>
class StatusSystem final : public AStatusSystem
{
public:
    StatusSystem() : AStatusSystem(StatusType::Of<TStatus>()) {}
};

}
