/*
 * Plays random battles and fails on logged errors, on abilities that nobody started and on
 * entities that never go away. Each tick fills an input record for every fighter, now and then
 * starts an arbitrary ability through the casting system, runs one fixed step and collects the
 * abilities named in the execution events. Nearly every choice comes from one generator with a
 * fixed seed, so the order of the draws belongs to the test: one draw more or less changes
 * everything after it. The walls and the game's content are made once and shared by all battles.
 */
#include "battle/abilities/casting/casting_system.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/create_actor.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/ecs/buffer.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"
#include "start_up.h"
#include "tests/support/arena.h"
#include "tests/support/authored_content.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <cmath>
#include <limits>
#include <random>
#include <set>

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using namespace Lib::Engine;
using namespace Component::Stats;
using namespace Mechanic::Inventory::Model;
using Resources::ResourceProvider;

namespace
{

// The standard fixes this generator's sequence but not that of the distributions, so another
// standard library can lead to other battles from the same seed.
std::mt19937 random{1};

// Gives 0 to count - 1, so `Below(n) == 0` has a chance of one in n. The count must be at least 1.
int Below(int count) { return std::uniform_int_distribution(0, count - 1)(random); }

template <class T>
decltype(auto) AnyOf(const T& list)
{
    // Returns a reference if the list's index operator does, so the result must be used or copied
    // while the list lives. An empty list would break the rule of Below.
    return list[std::size_t(Below(int(list.size())))];
}

// of a base class, if given
template <class T, class TBase = T>
ResourceId<TBase> AnyResource()
{
    // T chooses the list to draw from, TBase only the type of the id. Equip needs this for
    // weapons, whose slots hold ids of a base class.
    return ResourceId<TBase>::GetId(AnyOf(ResourceProvider::Instance().Resources<T>()));
}

// as any client may send it
float AnyNumber()
{
    constexpr float strange[] = {
        0, -1, 1e30f, -1e-30f, std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::infinity()};
    return Below(20) == 0 ? AnyOf(std::span(strange)) : std::uniform_real_distribution<float>(-1, 1)(random);
}

Vector2 AnyDirection()
{
    float x = AnyNumber();
    return {x, AnyNumber()};
}

// Mostly what a phone sends, sometimes anything that fits into a packet. Buttons have events once in `pause` ticks.
void FillRecord(CommandsSnapshot& record, int pause)
{
    bool isHostile = Below(10) == 0;
    // An ordinary record counts on from the frame that the last one left, even after a hostile
    // jump. The cast can make a hostile frame negative.
    record.Frame = isHostile ? int(random()) : record.Frame + 1;
    // The record is the same object in every tick, so the old direction stays until a new one is
    // drawn, after ten ticks on average.
    if (Below(10) == 0)
        record.MoveDirection = AnyDirection();

    record.FiredAbilities.clear();
    constexpr AbilityActionEventEnum events[] = {AbilityActionEventEnum::Inactive, AbilityActionEventEnum::Pressed,
                                                 AbilityActionEventEnum::Released, AbilityActionEventEnum::Canceled};
    // Below(pause) decides whether there are events at all: with a pause of 1 it is 0 in every
    // tick, with 20 once in twenty. A hostile record then gets 0 to 19 of them, an ordinary one 1
    // to 3.
    for (int count = Below(pause) != 0 ? 0 : isHostile ? Below(20) : 1 + Below(3); count > 0; --count)
    {
        auto action = AbilityActionEnum(isHostile ? Below(256) : Below(8));
        auto event = isHostile ? AbilityActionEventEnum(Below(256)) : AnyOf(std::span(events));
        record.FiredAbilities.push_back({action, Below(2) ? std::optional(AnyDirection()) : std::nullopt, event});
    }
    record.FiredConsumables.clear();
    // The comparison gives 0 or 1, so there is at most one consumable in a record.
    for (int count = Below(20) == 0; count > 0; --count)
        record.FiredConsumables.push_back({std::uint16_t(isHostile ? Below(65536) : Below(4))});
    // as the server does with everything that it receives
    record.Sanitize();
}

class Melee
{
public:
    // The pause runs from 1 to 20 and starts again: battles 0 and 20 have events in every tick,
    // battle 19 in about one of twenty. The shift keeps the arenas' numbers 4294967296 apart.
    explicit Melee(int number) : _pause(1 + number % 20), _arena("melee", std::uint64_t(number) << 32)
    {
        for (int i = 0; i < 6; ++i)
        {
            auto& playerClass = *AnyOf(Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes);
            float x = float(Below(12));
            _fighters.push_back(_arena.AddFighter(playerClass, {x, float(Below(12))}));
            Equip(_fighters.back());
        }
        // others to hit, but for those who have an effect of their own
        for (auto* actor : ResourceProvider::Instance().Resources<Configs::Actor::ActorConfig>())
            if (actor->Name() != "Altar")
                CreateActorAtPosition(_arena.Entities, _arena.Battle.Identities, {float(Below(12)), float(Below(12))},
                                      0, *actor);
        // Taken after all fighters and actors have been made, so that Calm counts only what the
        // battle adds to them.
        _firstEntities = _arena.Entities.EntityCount();
    }

    void Tick(std::set<const Configs::AbilityConfig*>& used)
    {
        for (auto fighter : _fighters)
        {
            FillRecord(_arena.Input(fighter), _pause);
            ChangeHealth(fighter);
        }
        // what nobody carries lies on the ground, or belongs to monsters
        if (Below(10) == 0)
            _arena.Battle.World.FindSystem<System::CastingSystem>()->TryStartCasting(
                AnyOf(_fighters), AnyResource<Configs::AbilityConfig>().Resource(), Configs::AbilityType::PowerUp,
                std::nullopt, System::CastingSystem::NoSlot);
        RunFrame(Clock::FixedStep());
        // The set outlives the battle and holds the configs' addresses, which the test compares
        // with the full list of abilities.
        _executions.ForEach(
            [&](Events::Payload::AbilityExecutionEvent& event) { used.insert(event._ability.Resource()); });
    }

    // Everybody lets go of his buttons. Returns how many effects, statuses and the like never end. The aim of an
    // interrupted cast doesn't count: it stays until the fighter's next one.
    int Calm()
    {
        // Nothing fills the records again, so one reset is enough for all the ticks that follow.
        for (auto fighter : _fighters)
            _arena.Input(fighter) = {};
        auto left = [&] { return _arena.Entities.EntityCount() - _firstEntities - _aims.Count(); };
        // Stops as soon as nothing is left. What outlasts 1000 ticks counts as endless and is
        // returned.
        for (int tick = 0; tick < 1000 && left() > 0; ++tick)
            RunFrame(Clock::FixedStep());
        return left();
    }

private:
    void Equip(Entity fighter)
    {
        auto& items = _arena.Entities.Get<Component::Inventory::EquippedItems>(fighter);
        items.WeaponPrimary.ItemConfig = AnyResource<Configs::WeaponConfig, Configs::AWearableMetaItemConfig>();
        items.WeaponSecondary.ItemConfig = AnyResource<Configs::WeaponConfig, Configs::AWearableMetaItemConfig>();
        for (auto& card : _arena.Entities.Get<ECS::Buffer<Component::Inventory::Card>>(fighter))
            card.ConfigId = AnyResource<Configs::CardConfig>();
        for (auto& slot : _arena.Entities.Get<ECS::Buffer<Component::Inventory::ConsumableSlot>>(fighter))
            slot = {{}, AnyResource<Configs::ConsumableConfig>(), 100};
    }

    // so that some die and most fight until the end
    void ChangeHealth(Entity fighter)
    {
        // Changes only the living and gives at least 1, so it neither kills nor revives: a maximum
        // of 40 gives 1 to 40. That happens to a living fighter about once in 100 ticks.
        auto& health = _arena.Entities.Get<Health>(fighter).Value;
        if (health > 0 && Below(100) == 0)
            health = 1 + Below(_arena.Entities.Get<HealthMax>(fighter).Value);
    }

    const int _pause;
    Arena _arena;
    std::vector<Entity> _fighters;
    int _firstEntities;
    // Both queries are made from _arena, which must therefore stay declared above them.
    ECS::Query _aims = _arena.Entities.MakeQuery().All<Component::Aiming::TagManualTarget>();
    ECS::Query _executions = _arena.Entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent>();
};

// around the field, which keeps everybody near, and on it
void BuildWalls()
{
    // The first four rows stand around the square from 0 to 11 in which everybody starts, the last
    // three inside it.
    for (auto [place, size] : {std::pair(Vector2(6, -2), Vector2(16, 1)),
                               {{6, 14}, {16, 1}},
                               {{-2, 6}, {1, 16}},
                               {{14, 6}, {1, 16}},
                               {{6, 6}, {0.2f, 4}},
                               {{2, 9}, {3, 1}},
                               {{10, 3}, {1, 1}}})
        CollisionScene2D::Main().Create(Shape2D::Box(size), {place}, LayerHolder::STATIC_OBSTACLES_LAYER);
}

// all of the game's, for the length of a test
class GameContent
{
public:
    GameContent()
    {
        StartProgram(0, nullptr);
        StartAuthoredContent();
        IsLoaded = LoadGameConfigs();
    }

    ~GameContent() { Preload::End(); }

    // A constructor can't use ASSERT_TRUE, so the test has to check this before it starts a
    // battle.
    bool IsLoaded;
};

}

TEST(RandomRecords, LeaveNoErrorAndNothingBehind)
{
    constexpr int battles = 100, ticks = 1000;

    // Declared before the content, so it is destroyed after it.
    RecordedLog log;
    GameContent content;
    ASSERT_TRUE(content.IsLoaded);
    BuildWalls();

    std::set<const Configs::AbilityConfig*> used;
    for (int number = 0; number < battles; ++number)
    {
        Melee melee(number);
        RunFrame(0);
        for (int tick = 0; tick < ticks; ++tick)
            melee.Tick(used);
        EXPECT_EQ(melee.Calm(), 0) << "in battle " << number;
    }

    // Checked over all battles together, since a single one needn't draw every ability.
    for (auto* ability : ResourceProvider::Instance().Resources<Configs::AbilityConfig>())
        EXPECT_TRUE(used.contains(ability)) << ability->Name() << " was never used";
    // Equal lines are counted together, so an error that comes up in each tick makes one failure.
    // Lines with neither of the two prefixes count as errors.
    std::map<std::string, int> errors;
    for (auto& line : log.Lines())
        if (!line.starts_with("Log: ") && !line.starts_with("Warning: "))
            ++errors[line];
    for (auto& [text, count] : errors)
        ADD_FAILURE() << text << " (" << count << " times)";
}

}
