/*
 * Tries each ability of the loaded content in three lanes at once and prints one row of results
 * for it. TryAllAbilities puts up the wall and makes a Trial per ability, which places a caster
 * and a target in each lane. Run holds and releases the ability, waits for its effects to end, and
 * returns how many are left. The sum over all abilities is the result.
 */
#include "tests/support/proving_ground.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_effect.h"
#include "config/abilities/ability_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/support/arena.h"

#include <cstdio>

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using namespace Lib::Engine;
using Component::Stats::Health;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

namespace
{

constexpr int HeldTicks = 12;
// Effects still there after so many steps count as endless.
constexpr int LongestEffect = 1000;

// so far apart that nobody meets those of another lane
constexpr float LaneWidth = 80;
// The order is also that of the printed columns, and LaneCount sizes the arrays.
enum Lane
{
    Open,
    BehindWall,
    BehindShield,
    LaneCount,
};

// Each has an arena of its own, so fighters and effects of one ability don't meet those of the
// next.
class Trial
{
public:
    explicit Trial(const Configs::AbilityConfig& ability) : _ability(ability), _arena(ability.Name())
    {
        auto& playerClass = *Configs::GameConfigProvider::Instance().GetGameConfig().Classes->DefaultClass;
        for (int lane = 0; lane < LaneCount; ++lane)
        {
            // Lanes lie at y 0, 80 and 160, with caster and target 2.4 apart.
            float y = LaneWidth * float(lane);
            _casters[lane] = _arena.AddFighter(playerClass, {0, y});
            _targets[lane] = _arena.AddFighter(playerClass, {2.4f, y});
        }
        RunFrame(0);
        // gives everybody the health of his gear
        RunFrame(Clock::FixedStep());
        // One value serves for all lanes, since all targets are of the same class.
        _healthBefore = HealthOf(_targets[Open]);
    }

    // Returns the effects that are left.
    int Run()
    {
        // The shield must be up before the first tick of the cast. Then come 12 ticks of holding
        // and one of release.
        RaiseShield(_targets[BehindShield]);
        for (int tick = 0; tick < HeldTicks; ++tick)
            Tick(AbilityActionEventEnum::Pressed);
        Tick(AbilityActionEventEnum::Released);
        for (int tick = 0; tick < LongestEffect && _arena.EffectCount() > 0; ++tick)
            Step();

        std::printf("%-16s", _ability.Name().c_str());
        // Health lost: from 100 down to 70 prints 30, and a target that gained health shows a
        // negative number. The width of 8 matches the header.
        for (auto target : _targets)
            std::printf("%8d", _healthBefore - HealthOf(target));
        std::printf("%s%s\n", _summoned ? "  summons " : "", _summoned ? _summoned->Name().c_str() : "");
        return _arena.EffectCount();
    }

private:
    int HealthOf(Entity fighter) const { return _arena.Entities.Get<Health>(fighter).Value; }

    void RaiseShield(Entity fighter)
    {
        auto& shield =
            Deref(Resources::ResourceProvider::Instance().FindAtPath<Configs::EffectConfig>("Config/Effects/Shield"));
        // The fighter is both caster and subject, as if he had shielded himself.
        CreateEffect(_arena.Entities, _arena.Battle.Identities,
                     {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(&shield),
                      .InheritTransform = shield.InheritTransform,
                      .Caster = fighter,
                      .Subject = _arena.Entities.Get<Component::Identity>(fighter).CreateSubject(fighter)});
    }

    void Tick(AbilityActionEventEnum event)
    {
        using System::CastingSystem;
        auto& casting = Deref(_arena.Battle.World.FindSystem<CastingSystem>());
        // who needs a target must not aim by hand
        auto joystick = _ability.RequiresTarget() ? std::nullopt : std::optional(Vector2(0.5f, 0));
        // An interactive ability hears of every tick, held or released. Any other is started just
        // once, on release, so holding does nothing for it.
        for (auto caster : _casters)
            if (_ability.InteractiveCasting)
                casting.InteractiveCastUpdate(caster, _ability, Configs::AbilityType::Skill, joystick,
                                              CastingSystem::NoSlot, event);
            else if (event == AbilityActionEventEnum::Released)
                casting.TryStartCasting(caster, &_ability, Configs::AbilityType::Skill, joystick,
                                        CastingSystem::NoSlot);
        Step();
    }

    void Step()
    {
        RunFrame(Clock::FixedStep());
        // Looks after every step, so that a request is noticed before a later frame may use it up.
        // With several, the last one is printed.
        _summons.ForEach([&](Component::Spawn::SummonActorId& request) { _summoned = request.Value.Resource(); });
    }

    const Configs::AbilityConfig& _ability;
    Arena _arena;
    Entity _casters[LaneCount], _targets[LaneCount];
    int _healthBefore;
    // Must be declared after the arena, from which it is made.
    ECS::Query _summons = _arena.Entities.MakeQuery().All<Component::Spawn::SummonActorId>();
    const Configs::Actor::ActorConfig* _summoned = nullptr;
};

}

int TryAllAbilities()
{
    // Stands at x 1.2, halfway between caster and target, and only in the second lane.
    CollisionScene2D::Main().Create(Shape2D::Box({0.2f, 10}), {{1.2f, LaneWidth * float(BehindWall)}},
                                    LayerHolder::STATIC_OBSTACLES_LAYER);
    std::printf("health lost         open    wall  shield\n");
    int left = 0;
    for (auto* ability : Resources::ResourceProvider::Instance().Resources<Configs::AbilityConfig>())
        left += Trial(*ability).Run();
    return left;
}

}
