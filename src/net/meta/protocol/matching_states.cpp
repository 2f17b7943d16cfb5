/*
 * Gives the matching enums their text forms, one table for each enum. Equal texts may stand for
 * different numbers: "completed" is 2 as a RegisterStatus and 4 as a MetaMatchingState, so a text
 * has meaning only together with its enum.
 */
#include "net/meta/protocol/matching_states.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Matching::Model
{

void Describe(Lib::Engine::EnumBuilder<RegisterStatus>& values)
{
    values.Define({VALUE(Unknown, "unknown"), VALUE(InProgress, "in_progress"), VALUE(Completed, "completed")});
}

void Describe(Lib::Engine::EnumBuilder<MetaMatchingState>& values)
{
    values.Define({VALUE(Ready, "ready"), VALUE(InQueue, "in_queue"), VALUE(InBattle, "in_battle"),
                   VALUE(Completed, "completed")});
}

void Describe(Lib::Engine::EnumBuilder<MetaMatchingQueueState>& values)
{
    values.Define({VALUE(NotInQueue, "not_in_queue"), VALUE(InQueue, "in_queue"), VALUE(Matched, "matched")});
}

}
