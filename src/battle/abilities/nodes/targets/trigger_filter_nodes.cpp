/*
 * Decides for each trigger whether it goes on to the nodes behind: by what the target is, by
 * chance, or by how often that target has been let through. Each OnEnable binds the inputs to
 * lambdas that ask the node's own test and pass the same context and target on. The type and
 * chance filters keep nothing between calls. The hit filter keeps its counts in a buffer on the
 * limiter's entity, so effects that are given the same limiter draw on one budget.
 */
#include "battle/abilities/nodes/targets/trigger_filter_nodes.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/base/random.h"
#include "engine/ecs/buffer.h"

#include <algorithm>
#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::TypeBuilder;

// One chosen match is enough. A player or chest whose kind isn't chosen still goes on to the
// monster test.
bool TriggerTargetTypeFilterNode::IsTargeted(const EffectContext& context, Entity target) const
{
    // One shared bit is enough. AllMonsters is 510, the bits from 2 to 256, so it takes in Bosses
    // (2) and Mobs (4) but neither Players (1) nor Chests (512). None matches nothing.
    auto isChosen = [this](TargetTypes type) { return (int(TargetOnly) & int(type)) != 0; };
    auto& entities = context.EntityManager();

    if (entities.Has<Component::Snapshot::TagPlayer>(target) && isChosen(TargetTypes::Players))
        return true;
    if (entities.Has<Component::Mob::TagChest>(target) && isChosen(TargetTypes::Chests))
        return true;
    if (!entities.Has<Component::Mob::TagMonster>(target))
        return false;
    // The minimap tag alone sets a boss apart, so a monster is either boss or mob here, not both.
    auto isBoss = entities.Has<Component::Actor::TagActorVisibleOnMinimap>(target);
    return isChosen(isBoss ? TargetTypes::Bosses : TargetTypes::Mobs);
}

void TriggerTargetTypeFilterNode::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([this](const EffectContext& context, Entity target) {
        (IsTargeted(context, target) ? Targeted : NotTargeted).Invoke(context, target);
    });
    // A span has no counterpart to NotTargeted: for a target that doesn't match, nothing is
    // started or finished.
    While.Bind(
        [this](const EffectContext& context, Entity target) {
            if (IsTargeted(context, target))
                TargetedWhile.Start(context, target);
        },
        [this](const EffectContext& context, Entity target) {
            if (IsTargeted(context, target))
                TargetedWhile.Finish(context, target);
        });
}

void TriggerRandomFilterNode::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([this](const EffectContext& context, Entity target) {
        if (Passes(context, target))
            Filtered.Invoke(context, target);
    });
}

bool TriggerRandomFilterNode::Passes(const EffectContext& context, Entity target) const
{
    // The modifier goes onto the roll, not onto the probability, so a positive one makes it harder
    // to pass: a draw of 0.3 with a modifier of 0.2 becomes 0.5, and a probability of 0.4 fails.
    auto roll = Lib::Engine::Random::Float() + RandomFilterPart.GetModifier(context, target);
    // what is no number must not pass
    roll = std::isnan(roll) ? 1 : std::clamp(roll, 0.01f, 1.0f);
    // The lower bound of 0.01 keeps a probability of 0 from passing, however far a negative
    // modifier pulls the roll down. The upper bound lets a probability of 1 pass at any roll.
    return RandomFilterPart.Probability.GetValue(context) >= roll;
}

void TriggerHitsPerEntityFilter::OnEnable()
{
    NodeConfig::OnEnable();
    In.Bind([this](const EffectContext& context, Entity target) {
        if (TakeHit(context, target))
            Out.Invoke(context, target);
    });
}

bool TriggerHitsPerEntityFilter::TakeHit(const EffectContext& context, Entity target) const
{
    auto [holder, limiter] = TriggerHitsLimiter.GetValue(context);
    // Tested before the buffer is fetched, so a limiter without hits leaves no entry behind.
    if (limiter.HitsLimitPerEntity < 1)
        return false;

    // Held by reference, since the new entry and the countdown must land in the holder's own
    // buffer.
    auto& limits = context.EntityManager().Get<ECS::Buffer<Component::Trigger::TriggerHitsLimits>>(holder);
    auto* known = std::ranges::find(limits, target, &Component::Trigger::TriggerHitsLimits::Entity);
    if (known == limits.end())
    {
        // This hit is already spent: a limit of 3 starts the entry at 2, the third hit brings it
        // to 0, and the fourth is refused. A limit raised later doesn't refill the entry.
        limits.Add({target, limiter.HitsLimitPerEntity - 1});
        return true;
    }
    if (known->HitsLeft < 1)
        return false;
    --known->HitsLeft;
    return true;
}

void TriggerTargetTypeFilterNode::Describe(TypeBuilder<TriggerTargetTypeFilterNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Invoke),
        FIELD(While),
        FIELD(Targeted),
        FIELD(NotTargeted),
        FIELD(TargetedWhile),
        FIELD(TargetOnly),
    });
}

// Bits and not single choices, because IsTargeted tests them as a mask.
void Describe(Lib::Engine::EnumBuilder<TriggerTargetTypeFilterNode::TargetTypes>& values)
{
    values.DefineBits({
        VALUE(None),
        VALUE(Players),
        VALUE(Bosses),
        VALUE(Mobs),
        VALUE(AllMonsters),
        VALUE(Chests),
    });
}

void TriggerRandomFilterNode::Describe(TypeBuilder<TriggerRandomFilterNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Invoke),
        FIELD(Filtered),
        FIELD(RandomFilterPart),
    });
}

void TriggerHitsPerEntityFilter::Describe(TypeBuilder<TriggerHitsPerEntityFilter>& type)
{
    type.Define<NodeConfig>({
        FIELD(TriggerHitsLimiter),
        FIELD(In),
        FIELD(Out),
    });
}

}
