/*
 * Declares a node that holds its caster in concentration, with the rules for it in a nested part.
 * The part carries settings only; the running state lives in components on the node's entity.
 */
#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/lifecycle_part.h"
#include "battle/foundation/components/animations.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Lets the caster concentrate: while the node runs, its entity holds the status of the caster.
class ConcentrationNode final : public ACompositeEcsNode
{
public:
    // Init copies these settings into the status, so a change made afterwards does not reach a
    // status that already exists.
    class ConcentrationPart final : public NodePart
    {
    public:
        bool IsInterruptedByAttack = false;
        bool IsInterruptedByMove = false;
        bool AllowCancellationByAction = false;
        bool AllowWalking = false;
        bool AllowRotating = false;
        bool AllowInstantConsumables = false;
        bool AllowInterruptByDistance = false;
        // Copied into the status even when AllowInterruptByDistance is off.
        float InterruptDistance = 0;
        Animations::Concentration Animation = Animations::Concentration::Default;

        void Init(const EffectContext& context, Entity entity) override;
        ECS::Archetype GetComponentTypes() override;

        static void Describe(Lib::Engine::TypeBuilder<ConcentrationPart>& type);
    };

    LifecyclePart Lifecycle;
    ConcentrationPart Concentration;
    // an interrupt ends the concentration only, and not its effect
    bool DoNotDestroyEffectOnInterrupt = false;

    void TearDown(const EffectContext& context) override;

    static void Describe(Lib::Engine::TypeBuilder<ConcentrationNode>& type);

private:
    // Refuses the start when the caster is gone, which is the case where Init leaves the entity
    // unfilled.
    bool CanStart(const EffectContext& context) const override;
};

}
