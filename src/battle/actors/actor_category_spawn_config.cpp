/*
 * Decides whether a configured actor spawns. ShouldSpawn first checks the AB flag and then makes a
 * random draw, and either can refuse.
 */
#include "battle/actors/actor_category_spawn_config.h"

#include "config/ab/ab_config.h"
#include "config/ab/ab_testing_context.h"
#include "core/math/vector_extension.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

bool ActorCategorySpawnConfig::ShouldSpawn(const App::Client::Shared::ABTesting::IABTestingFlagsProvider& flags) const
{
    // A name of nothing but spaces asks for no flag, and ABFlagHasToBeAbsent then has no effect.
    bool asksForFlag = !Lib::Engine::Trim(ABFlagRequired).empty();
    // Equal values mean refusal: the flag is missing though required (false and false), or present
    // though it has to be absent (true and true).
    if (asksForFlag && flags.HasFlagOrPart(ABFlagRequired) == ABFlagHasToBeAbsent)
        return false;

    // a draw can be 0
    if (Lib::Engine::Mathematics::VectorExtension::IsApproximatelyZero(Probability))
        return false;

    // With a Probability of 0.25 a draw of 0.2 spawns the actor and one of 0.3 doesn't. Each call
    // draws again, so two calls can differ.
    return Lib::Engine::Random::Float() <= Probability;
}

void ActorCategorySpawnConfig::Describe(Lib::Engine::TypeBuilder<ActorCategorySpawnConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(Probability, .Json = "_probability", .Tooltip = "Probability to spawn static actor on battle creation."),
        FIELD(ABFlagRequired, .Json = "_abFlagRequired",
              .Tooltip = "AB flag required to spawn actor. Set to empty to ignore flags."),
        FIELD(ABFlagHasToBeAbsent, .Json = "_abFlagHasToBeAbsent",
              .Tooltip = "If true, AB flag required works the opposite way. Actor will only spawn when it's absent."),
    });
}

}
