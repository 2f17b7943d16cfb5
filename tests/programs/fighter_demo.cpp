// Prints the stats of every class, bare and dressed, and what a better helmet changes. Then a fighter walks into a
// wall, along it, and is slowed, stunned, poisoned and healed; every change of his speed, health and permissions is a
// line.
//
//   fighter_demo [--second-world]   the same, while another battle runs in turn with it
//
// Run it where content/ lies. Ends with 1 when a stat is out of its limits, gear changes nothing, the wall doesn't stop
// the fighter where it should, or an error was logged.

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "battle/foundation/model/meta_inventory_item.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/stats/stat_table.h"
#include "battle/stats/status/status_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "config/resources/resource_provider.h"
#include "config/scenarios/scenario_config.h"
#include "config/stats/updatable_stats.h"
#include "core/basis/command_line_parser.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/support/content_demo.h"
#include "tests/support/staged/battle.h"

#include <cmath>
#include <cstdio>

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace Mechanic::Battle::Impl::Shared::Component::Motion::Status;
using ECS::Entity;
using Mechanic::Inventory::Model::MetaInventoryItem;
using Resources::ResourceProvider;

namespace
{

// Outlasts the last order, at tick 160, by 40 ticks, so that its effect can still show in the
// table.
constexpr int TickCount = 200;

const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

// the best of each kind, at its highest level
std::vector<MetaInventoryItem> BestGear(const Configs::PlayerClassConfig& playerClass)
{
    // Takes the last entry of each list as the best, so the lists must not be empty and must end
    // with their strongest item. Only the weapon depends on the class.
    auto& items = *Game().Items;
    std::vector<MetaInventoryItem> gear;
    // The list's type is spelled out because the pointers are of different config classes, from
    // which no common type could be deduced.
    for (const Configs::AWearableMetaItemConfig* item : std::initializer_list<const Configs::AWearableMetaItemConfig*>{
             items.HeadItems.back().Config(), items.BodyItems.back().Config(), items.LegsItems.back().Config(),
             items.RingsItems.back().Config(), items.WingsItems.back().Config(), playerClass.DefaultWeapon.Config()})
        gear.push_back({item, item->GetMaxLevel()});
    return gear;
}

// Returns whether all stats are within their limits, and changed by gear in every class.
bool PrintStats()
{
    // One class, with both vectors indexed by the stat's own number.
    struct Column
    {
        std::vector<Configs::UpdatableStat> Bare, Dressed;
    };
    std::vector<Column> columns;
    std::printf("%-18s", "");
    for (auto& playerClass : Game().Classes->Classes)
    {
        auto& stats = playerClass->GetStatsForLevel(1);
        auto gear = BestGear(*playerClass);
        // The same level 1 stats go in twice, so whatever differs between the two comes from the
        // gear alone.
        columns.push_back({Configs::ToUpdatableStats(stats, nullptr), Configs::ToUpdatableStats(stats, &gear)});
        std::printf("%10s %8s", playerClass->LocalizationId.c_str(), "dressed");
    }
    std::printf("\n");

    bool areWithinLimits = true;
    // For each class, the number of stats that gear changed. A 0 left at the end means that gear
    // did nothing for that class.
    std::vector<int> changes(columns.size());
    for (auto& row : Stats::StatTable())
    {
        std::printf("%-18s", row.Component().Name().c_str());
        for (std::size_t i = 0; i < columns.size(); ++i)
        {
            // Indexed by the row's stat and not by the row's position, so the table may list stats
            // in another order than their numbers.
            auto& bare = columns[i].Bare[std::size_t(row.Stat)];
            auto& dressed = columns[i].Dressed[std::size_t(row.Stat)];
            std::printf("%10.7g %8.7g", double(bare.GetValue()), double(dressed.GetValue()));
            // Both values are checked with &=, which doesn't end the loops, so the table is
            // printed in full even after a stat was out of its limits.
            for (auto* stat : {&bare, &dressed})
                areWithinLimits &= stat->GetFraction() >= 0 && stat->GetFraction() <= 1;
            changes[i] += bare.GetValue() != dressed.GetValue();
        }
        std::printf("\n");
    }
    // Without classes nothing was checked, which counts as a failure. One idle class is enough to
    // fail as well: changes of {4, 0} give false.
    return areWithinLimits && !columns.empty() && std::ranges::find(changes, 0) == changes.end();
}

// Compares both helmets at level 1, so the lines show what the item changes and not what its level
// does.
void PrintDifference(const Configs::HeadItemConfig& worn, const Configs::HeadItemConfig& found)
{
    std::printf("\n%s instead of %s:\n", found.LocalizationId.c_str(), worn.LocalizationId.c_str());
    for (auto& difference : Game().Items->GetItemDiff(found.GetDiff(1, worn, 1)))
    {
        auto& stat = *difference.StatId.Resource();
        std::printf("  %s %s\n", stat.NameKey.c_str(),
                    stat.ModifierToDisplayString(difference.Value, difference.Operation).c_str());
    }
}

// From `Tick` on the fighter walks that way. In `Tick` he gets the status.
struct Order
{
    // Counted from 1, as the loop in PrintBattle does.
    int Tick;
    // Goes into DesiredVelocity as it is, without being normalized: {-1, -1} is longer than 1.
    Vector2 Direction;
    // Name of an asset in Config/Statuses, or null for an order that only steers.
    const char* Status = nullptr;
    float Seconds = 0;
};

// Must stay sorted by tick, since Steer stops at the first order that is still to come.
constexpr Order Orders[] = {
    {1, {1, 0}},     // into the wall
    {20, {0.5f, 1}}, // along it, and into the corner
    {50, {-1, -1}},
    {60, {-1, -1}, "SpeedDown", 1},
    {90, {0, -1}, "Stun", 0.2f},
    {110, {1, 0}, "Poison", 3},
    {160, {0, 0}, "Regeneration", 2},
};

// a fighter after a tick, to the hundredth
struct State
{
    // Speeds are kept rounded, so that a change too small to be seen in the table doesn't make a
    // new line.
    double HighestSpeed, Speed;
    int Health;
    std::string May = {}, Is = {};

    // Compares all fields. The position isn't one of them, so walking on at an even speed prints
    // nothing.
    bool operator==(const State&) const = default;
};

// 3.14159 becomes 314.159, then 314, then 3.14.
double Rounded(float value) { return std::round(double(value) * 100) / 100; }

// One fighter in a battle of his own. Steer has to come before the frame that shall act on it, and
// Observe after that frame.
class Battle
{
public:
    // Plays in the first scenario found, so at least one must be loaded.
    explicit Battle(const std::string& id)
        : _battle(id, *ResourceProvider::Instance().Resources<Configs::ScenarioConfig>().front(), {})
    {
        auto& playerClass = *Game().Classes->DefaultClass;
        _fighter = _battle.AddHuman({}, 1, {}, {5, 3});
        _entities.Set(_fighter, InventoryHelper::GetDefaultEquippedItems(playerClass));
        _battle.Start();
    }

    // before each tick
    void Steer(int tick)
    {
        // Goes through all orders up to this tick, and the last one's direction stays: at tick 70
        // those of 1, 20, 50 and 60 are written in turn, which leaves {-1, -1}. A status is given
        // only in its exact tick, else it would be created anew in each later one.
        for (auto& order : Orders)
        {
            if (order.Tick > tick)
                break;
            _entities.Get<Movement::DesiredVelocity>(_fighter).Value = order.Direction;
            if (order.Tick == tick && order.Status)
                Give(order.Status, order.Seconds);
        }
    }

    Vector2 Position() const { return _entities.Get<Space::TransformComponent>(_fighter).Position; }

    State Observe() const
    {
        auto& may = _entities.Get<Movement::ActionPermissions>(_fighter);
        State state{
            Rounded(_entities.Get<Stats::SpeedMax>(_fighter).Value),
            Rounded(glm::length(_entities.Get<Movement::ActualVelocity>(_fighter).Value)),
            _entities.Get<Stats::Health>(_fighter).Value,
        };
        // Only the first element names std::pair: the list's type is deduced from it, and the
        // others convert to that. All three words together, "walk turn cast", are 14 characters,
        // the width of their column.
        for (auto [isAllowed, action] :
             {std::pair(may.AllowWalk, "walk "), {may.AllowManualRotate, "turn "}, {may.AllowRegularCast, "cast"}})
            state.May += isAllowed ? action : "";
        // Tells that a component is there, not how strong it is: any modifier of the highest speed
        // shows as " slow".
        for (auto [hasStatus, status] : {std::pair(_entities.Has<ModifierStatus<Stats::SpeedMax>>(_fighter), " slow"),
                                         {_entities.Has<StunStatus>(_fighter), " stunned"},
                                         {_entities.Has<DamageStatus>(_fighter), " poisoned"},
                                         {_entities.Has<HealStatus>(_fighter), " healing"}})
            state.Is += hasStatus ? status : "";
        return state;
    }

private:
    void Give(std::string_view name, float seconds)
    {
        auto* status =
            ResourceProvider::Instance().FindAtPath<Configs::StatusConfig>("Config/Statuses/" + std::string(name));
        // The status comes from no entity, hence Null, and acts on the fighter for the given
        // seconds. Its time is kept by a holder entity, whose timeline is set running below.
        auto holder = status->CreateStatusHolder(_entities, Entity::Null, _fighter, {}, seconds);
        _entities.Get<Lifecycle::TimelineComponent>(holder).IsPaused = false;
    }

    Mechanic::Battle::Staged::Battle _battle;
    // Bound to a member of _battle, so it must be declared after it. As a reference it also rules
    // out assignment, which is why the second battle is built in place with emplace.
    ECS::EntityManager& _entities = _battle.Entities;
    Entity _fighter;
};

// two walls, with their faces at x = 10 and y = 10
void BuildArena()
{
    // A box is given by its full size and its centre: 2 wide around x = 11 reaches from 10 to 12.
    // Both walls are long enough to meet in the corner at (10, 10).
    auto& scene = CollisionScene2D::Main();
    scene.Create(Shape2D::Box({2, 100}), {.Position = {11, 0}}, LayerHolder::STATIC_OBSTACLES_LAYER);
    scene.Create(Shape2D::Box({100, 2}), {.Position = {0, 11}}, LayerHolder::STATIC_OBSTACLES_LAYER);
}

// Returns whether the fighter stopped at the wall.
bool PrintBattle(bool hasSecondWorld)
{
    BuildArena();
    Battle battle("1");
    std::optional<Battle> other;
    if (hasSecondWorld)
        other.emplace("2");

    std::printf("\ntick  highest speed  speed  health  may             at              is\n");
    // Empty, with a health of 0, so a living fighter differs from it and the first tick gets a
    // line.
    State before{};
    float farthest = 0;
    for (int tick = 1; tick <= TickCount; ++tick)
    {
        battle.Steer(tick);
        // Runs 15 ticks ahead, so that the two battles get their statuses in different ticks. It
        // starts at 16, which skips no status, as the first one comes at 60.
        if (other)
            other->Steer(tick + 15);
        RunFrame(Clock::FixedStep());

        auto position = battle.Position();
        // Kept over all ticks, because later orders lead him away from the wall again.
        farthest = std::max(farthest, position.x);
        auto state = battle.Observe();
        // The exchange stores the new state and hands back the old one, so each line is compared
        // with the tick just before it.
        if (state != std::exchange(before, state))
            std::printf("%4d  %13.2f  %5.2f  %6d  %-14s  (%5.2f, %5.2f) %s\n", tick, state.HighestSpeed, state.Speed,
                        state.Health, state.May.c_str(), double(position.x), double(position.y), state.Is.c_str());
    }
    // The wall's face is at 10 and he should stop about 0.5 before it. 9.5 passes, while 9.2
    // (stopped early or never arrived) and 9.8 (sank in) fail.
    return farthest >= 9.48f && farthest <= 9.51f;
}

}

int main(int count, char** arguments)
{
    return RunContentDemo(count, arguments, [] {
        bool isRight = PrintStats();
        auto& helmets = Game().Items->HeadItems;
        PrintDifference(*helmets.front(), *helmets.back());
        // With &= the battle is played and printed even when the stats were already wrong.
        isRight &= PrintBattle(Lib::Basis::CommandLineParser::HasArgument("--second-world"));
        return isRight;
    });
}
