/*
 * Maps an event count to JSON, where both keys are lower case, unlike the members.
 */
#include "config/meta/battle_pass_event_model.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void BattlePassEventModel::Describe(Lib::Engine::TypeBuilder<BattlePassEventModel>& type)
{
    type.Define({
        FIELD(Event, .Json = "event"),
        FIELD(Value, .Json = "value"),
    });
}

}
