/*
 * Lists the reasons for a rating question under their enumerator names, with no separate texts.
 */
#include "config/meta/rate_us_trigger_states.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void Describe(Lib::Engine::EnumBuilder<RateUsTriggerStates>& values)
{
    values.Define({VALUE(None), VALUE(Manual), VALUE(AutoBattleWin), VALUE(AutoRareDrop), VALUE(AutoIn1Hour),
                   VALUE(Auto10Battles), VALUE(AutoX2Time)});
}

}
