/*
 * Works out how the stats of caster and target shift a random draw, as one number for whoever
 * makes the draw.
 */
#include "battle/abilities/nodes/targets/random_filter_part.h"

#include "battle/foundation/components/stat_components.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

float RandomFilterPart::GetModifier(const EffectContext& context, Entity target) const
{
    if (IgnoreMasteryAndResistance)
        return 0;
    auto& entities = context.EntityManager();
    auto* mastery = entities.Find<Component::Stats::Mastery>(context.EffectComponent.Caster);
    auto* resistance = entities.Find<Component::Stats::Resistance>(target);
    // A missing stat counts as 0. Resistance 0.3 against mastery 0.1 gives 0.2; mastery 0.1 alone
    // gives -0.1, so a lower draw is the luckier one.
    return (resistance ? resistance->Value : 0) - (mastery ? mastery->Value : 0);
}

void RandomFilterPart::Describe(Lib::Engine::TypeBuilder<RandomFilterPart>& type)
{
    type.Define<NodePart>({
        FIELD(Probability),
        FIELD(IgnoreMasteryAndResistance),
    });
}

}
