/*
 * Registers the names of the matching states with the engine's type descriptions; a state added to
 * the enum needs its entry here to be described too.
 */
#include "meta/states/matching_info_state.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Matching::Model
{

void Describe(Lib::Engine::EnumBuilder<MatchingState>& values)
{
    values.Define({
        VALUE(None),
        VALUE(ReadyToMatching),
        VALUE(WaitingForBattle),
        VALUE(InActiveBattle),
        VALUE(NoAvailableServers),
        VALUE(JoinFailed),
        VALUE(LeaveFailed),
        VALUE(RequestedMatching),
        VALUE(FatalError),
    });
}

}
