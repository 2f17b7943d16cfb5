// The client predicts casts by the server's own rules. This program does so too, with as little around it as a client
// has; its check sees to it that no system of the server comes along.

#include "battle/abilities/casting/a_casting_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "config/abilities/ability_config.h"
#include "engine/ecs/world.h"

#include <fmt/core.h>

namespace
{

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using Component::Casting::CastingComponent;

// Starts one cast and cancels it again in a world with a single system, and turns the outcome into
// the exit code. The class fills in the abstract casting system: the permission check comes from
// the base, and a start only attaches a CastingComponent. The other hooks are empty or answer with
// a fixed true, except for the time step, which is the world's. main registers the component types
// before it builds the world and the fighter.
class PredictedCasting final : public System::ACastingSystem
{
public:
    bool TryStartCasting(Entity caster, const Configs::AbilityConfig* ability, AbilityType abilityType,
                         std::optional<Vector2>, std::int32_t) override
    {
        if (!CanCast(caster, ability, abilityType))
            return false;
        // Add hands back the new component, so its countdown is set in place and begins at the
        // ability's full CastingDuration.
        EntityManager().Add(caster, CastingComponent{}).TimeLeft = ability->CastingDuration;
        return true;
    }

protected:
    void OnUpdate() override {}
    bool IsInAttackPreparation() const override { return true; }
    float DeltaTime() const override { return Time().Delta; }
    void ExecuteAbility(Entity, Component::Identity, const Configs::AbilityConfig&, AbilityType, bool,
                        std::int32_t) override
    {}
    void HandleConsumableUsed(const Configs::AbilityConfig&, Entity, std::int32_t) override {}
    void FinishCasting(Entity, const Configs::AbilityConfig&, AbilityActionEventEnum, std::optional<Vector2>) override
    {}
    bool HasUnusedCooldownCharges(Entity, const Configs::AbilityConfig&) override { return true; }
};

}

int main()
{
    RegisterBattleComponents();
    ECS::World world("prediction");
    auto& casting = world.AddSystem<PredictedCasting>();
    auto& entities = world.EntityManager();
    auto fighter =
        entities.CreateEntity(ECS::Archetype::Of<Component::Stats::TagAlive, Component::Stats::InRealWorld>());
    entities.Add<Component::Movement::ActionPermissions>(fighter).AllowRegularCast = true;

    Configs::AbilityConfig bolt;
    bool started = casting.TryStartCasting(fighter, &bolt, Configs::AbilityType::Skill, {}, 0);
    casting.CancelCasting(fighter);
    // Both halves count: a missing CastingComponent alone would also be seen if the cast had never
    // begun.
    return started && !entities.Has<CastingComponent>(fighter) ? 0 : 1;
}
