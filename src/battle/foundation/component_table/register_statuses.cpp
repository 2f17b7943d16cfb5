/*
 * Registers each status type that ForEachStatus() yields together with its StatusHolder, and then
 * the types that statuses share.
 */
#include "battle/foundation/component_table/registration.h"
#include "battle/foundation/components/all_statuses.h"
#include "battle/stats/status/over_time_status_system.h"
#include "battle/stats/status/status_applied_dodged.h"

namespace Mechanic::Battle
{

void RegisterStatusComponents(ComponentRegistration& types)
{
    using namespace Impl::Shared::Component::Motion::Status;

    ForEachStatus([&]<class TStatus>() {
        types.Add<TStatus>();
        // The holder is a template instance and so is never replicated, even where its status is.
        types.AddInstances<StatusHolder<TStatus>>();
    });

    types.Add<StatusFeedbackComponent, StatusTarget, OverTimeClock, Events::Payload::StatusAppliedDodged>();
}

}
