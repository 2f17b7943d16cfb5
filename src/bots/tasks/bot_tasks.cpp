/*
 * Answers what conditions and operators ask about a bot: where an entity is, when his astral stay
 * ends and whether he is using an ability. Each answer is read afresh from components and systems,
 * and nothing is stored here. The two task types add no fields to their generic bases.
 */
#include "bots/tasks/bot_tasks.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/goals/bot_astral_world_system.h"
#include "bots/tasks/bot_steps.h"
#include "config/abilities/ability_config.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Shared::Component;

void BotCompoundTask::Describe(TypeBuilder<BotCompoundTask>& type) { type.Define<ACompoundTask<BotContext>>({}); }
void BotPrimitiveTask::Describe(TypeBuilder<BotPrimitiveTask>& type) { type.Define<APrimitiveTask<BotContext>>({}); }

const Vector2* FindPlace(const BotContext& context, Entity entity)
{
    auto* transform = context.EntityManager->Find<Space::TransformComponent>(entity);
    // Points into the component itself, so read it at once and don't keep it between ticks.
    return transform ? &transform->Position : nullptr;
}

double TimeOfAstralExit(const BotContext& context)
{
    auto& astral = SystemOf<Shared::System::BotAstralWorldSystem>(context);
    // A spawn at 100 with 15 to the exit gives 115.
    return astral.GetSpawnTime(context.Bot) + astral.GetTimeToExitAstral(context.Bot);
}

bool IsUsing(const BotContext& context, const AB<Shared::Configs::AbilityConfig>& ability,
             const AB<Shared::Configs::EffectConfig>& effect)
{
    auto& entities = *context.EntityManager;
    // A cast of another ability doesn't settle the matter; concentration is still tested.
    if (auto* casting = entities.Find<Casting::CastingComponent>(context.Bot);
        casting && casting->AbilityId() == ability.Id())
        return true;

    auto* concentration = entities.Find<Motion::Status::ConcentrationStatus>(context.Bot);
    auto* held = concentration ? entities.Find<Effect::EffectComponent>(concentration->Effect) : nullptr;
    // Matched by the root effect's config. Without concentration, or once its effect is gone, the
    // answer is false.
    return held && held->RootEffectConfig == effect.Id();
}

}
