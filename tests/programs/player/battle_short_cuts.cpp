#include "tests/programs/player/battle_short_cuts.h"

#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/view_components.h"
#include "client/battle/facade/battle_facade.h"
#include "client/presentation/loot/loot_icon.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/error.h"
#include "engine/ecs/world.h"
#include "engine/scene/transform.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "tests/programs/player/pictures.h"
#include "tests/programs/player/pilot.h"
#include "tests/support/rehearsal/thumbs.h"

#include <fmt/format.h>

namespace Walks
{

using Mechanic::Battle::Tutorial::BattleTutorialManager;
using Kind = Rehearsal::BattleSight::Kind;
using Thing = Pilot::Thing;

namespace
{

constexpr double usualLimit = 60, longestLimit = 3600;
constexpr float arrived = 1, besideThing = 1.8f;

// of a place or thing that the fighter wants to reach; none while he knows of none
using Goal = std::function<std::optional<Vector2>(const Rehearsal::BattleSight& sight)>;

// how he plays
struct Manner
{
    bool UsesKeys = false;
    bool Taps = false;
    bool UsesSkills = false;
    bool Circles = false;
};

Manner ReadManner(Words& words)
{
    Manner manner;
    while (true)
    {
        if (words.Take("keys"))
            manner.UsesKeys = true;
        else if (words.Take("tapping"))
            manner.Taps = true;
        else if (words.Take("skills"))
            manner.UsesSkills = true;
        else if (words.Take("circling"))
            manner.Circles = true;
        else
            return manner;
    }
}

std::unique_ptr<Rehearsal::IBattleControls> MakeControls(Player& player, const Manner& manner)
{
    if (manner.UsesKeys)
        return std::make_unique<Rehearsal::Keys>();
    return std::make_unique<Rehearsal::Thumbs>(
        Rehearsal::Thumbs::Habits{player.Setting.UsesMouse, manner.Taps, manner.UsesSkills});
}

double ReadLimit(Words& words) { return words.Take("within") ? words.Number("seconds", 0, longestLimit) : usualLimit; }

std::optional<Kind> ReadKind(Words& words)
{
    static constexpr std::pair<std::string_view, Kind> kinds[] = {
        {"fighter", Kind::Fighter}, {"monster", Kind::Monster}, {"chest", Kind::Chest}, {"loot", Kind::Loot}};
    for (auto& [name, kind] : kinds)
        if (words.Take(name))
            return kind;
    return {};
}

// without a kind, any enemy
const Thing* FindNearest(const Rehearsal::BattleSight& sight, std::optional<Kind> kind)
{
    return sight.Nearest([&](const Thing& thing) {
        return thing.Kind == kind.value_or(thing.Kind) && (kind == Kind::Loot || sight.IsEnemy(thing));
    });
}

const BattleTutorialManager::Stage* CurrentLesson()
{
    return BattleTutorialManager::InstanceExists() ? BattleTutorialManager::Instance().CurrentStage().Value() : nullptr;
}

std::optional<Vector2> TutorialTarget()
{
    return BattleTutorialManager::InstanceExists() ? BattleTutorialManager::Instance().TargetPosition : std::nullopt;
}

std::pair<Goal, float> ReadGoal(Words& words)
{
    constexpr double farthest = 2000;
    if (words.Take("target"))
        return {[](auto&) { return TutorialTarget(); }, arrived};
    if (words.Take("safe"))
        return {[](auto& sight) { return sight.SafeCentre(); }, arrived};
    if (auto kind = ReadKind(words); kind || words.Take("enemy"))
        return {[kind](auto& sight) {
                    auto* nearest = FindNearest(sight, kind);
                    return nearest ? std::optional(nearest->Position) : std::nullopt;
                },
                besideThing};

    const auto x = words.Number("a goal", 0, farthest);
    return {[place = Vector2(x, words.Number("y", 0, farthest))](auto&) { return place; }, arrived};
}

using Mechanic::Battle::Impl::Client::LootIconViewProxy;

// of all loot, or of that item; also those that are hidden
std::vector<LootIconViewProxy*> FindLootIcons(const std::string& item)
{
    using Mechanic::Battle::Impl::Client::Component::ParentComponent;
    using Mechanic::Battle::Impl::Shared::Component::Loot::LootComponent;
    std::vector<LootIconViewProxy*> icons;
    auto* facade = App::Client::Battle::BattleFacade::Find();
    auto* world = facade ? facade->BattleScope().World() : nullptr;
    if (!world)
        return icons;

    auto& entities = world->EntityManager();
    const Lib::Engine::ECS::Query all = entities.MakeQuery().All<LootIconViewProxy, ParentComponent>();
    all.ForEach([&](LootIconViewProxy& icon, ParentComponent& parent) {
        auto* loot = entities.Find<LootComponent>(parent.Value);
        if (loot && (item.empty() || loot->ConfigId.Resource()->ItemConfig->Name() == item))
            icons.push_back(&icon);
    });
    return icons;
}

Obstacle ObstacleToLesson(const std::string& uid)
{
    auto* stage = CurrentLesson();
    if (!stage)
        return "no lesson runs";
    return stage->StageUID == uid ? "" : "the lesson is " + stage->StageUID;
}

Obstacle ObstacleToResult()
{
    auto* facade = App::Client::Battle::BattleFacade::Find();
    auto result = facade ? facade->BattleScope().State().BattleFinishData : nullptr;
    if (!result)
        return "there is no result";
    fmt::print("         place {}, {} kills\n", result->Place, result->KillCount);
    return {};
}

std::function<Obstacle()> ReadAwaited(Words& words)
{
    if (words.Take("lesson"))
        return [uid = words.Name()] { return ObstacleToLesson(uid); };
    if (words.Take("result"))
        return ObstacleToResult;
    if (words.Take("health"))
        return [expected = words.Number("a health", 0, 1e6)]() -> Obstacle {
            Rehearsal::BattleSight sight;
            sight.Look();
            const int health = sight.Own() ? sight.Own()->Health : 0;
            return health == expected ? "" : fmt::format("the own fighter has {} health", health);
        };

    const bool isAstral = words.Take("astral");
    if (!isAstral && !words.Take("real"))
        throw Lib::Engine::FormatError("a walk awaits astral, real, a health, result or a lesson");
    return [isAstral] {
        Rehearsal::BattleSight sight;
        sight.Look();
        return sight.Own() && sight.Own()->IsAstral == isAstral ? "" : "the own fighter is not in that world";
    };
}

}

Action Steer(Words& words)
{
    const auto [goal, distance] = ReadGoal(words);
    const auto manner = ReadManner(words);
    const auto duration = words.Take("for") ? std::optional(words.Number("seconds", 0, longestLimit)) : std::nullopt;
    const double limit = duration ? *duration + 1 : ReadLimit(words);

    return [goal, distance, manner, duration, limit](Player& player) {
        Pilot pilot(player, MakeControls(player, manner));
        const double start = player.Time.Now();
        bool hadGoal = false;
        pilot.Fly(limit, [&]() -> Obstacle {
            if (duration && player.Time.Now() >= start + *duration)
                return {};
            // a target that he has touched is gone, and so is loot that he has picked up in passing
            const auto place = goal(pilot.Sight);
            if (!place)
                return hadGoal ? "" : "he knows of no such goal";
            hadGoal = true;
            if (pilot.Approach(*place, distance))
                return {};
            const auto own = pilot.Sight.Own()->Position;
            return fmt::format("he is at {:.1f} {:.1f}, his goal at {:.1f} {:.1f}", own.x, own.y, place->x, place->y);
        });
    };
}

Action Collect(Words& words)
{
    const auto item = words.IsAtEnd() || words.Peek() == "within" ? "" : words.Word("an item");
    return [item, limit = ReadLimit(words)](Player& player) {
        std::uint32_t chosen = 0;
        double nextTap = 0;
        player.WaitUntil(limit, [&]() -> Obstacle {
            const auto icons = FindLootIcons(item);
            if (!chosen)
            {
                const auto active = std::ranges::find_if(icons, &LootIconViewProxy::IsActive);
                if (active == icons.end())
                    return "he can reach no such loot";
                chosen = (*active)->GetLootIdentity();
            }

            const auto icon = std::ranges::find(icons, chosen, &LootIconViewProxy::GetLootIdentity);
            if (icon == icons.end())
                return {};
            if ((*icon)->IsActive() && player.Time.Now() >= nextTap)
            {
                nextTap = player.Time.Now() + 1;
                player.Hand.Tap(Vector2((*icon)->GetTransform().Position()));
            }
            return "the loot is still there";
        });
    };
}

Action Await(Words& words)
{
    auto ask = ReadAwaited(words);
    return [ask, limit = ReadLimit(words)](Player& player) { player.WaitUntil(limit, ask); };
}

Action Fight(Words& words)
{
    const bool isEndless = words.Take("all");
    const auto kind = ReadKind(words);
    const auto manner = ReadManner(words);
    const auto pause = words.Take("pictures") ? std::optional(words.Number("seconds", 1, longestLimit)) : std::nullopt;
    return [isEndless, kind, manner, pause, limit = ReadLimit(words)](Player& player) {
        Pilot pilot(player, MakeControls(player, manner));
        std::uint32_t chosen = 0;
        int pictures = 0;
        double nextPicture = player.Time.Now();
        const auto* lesson = CurrentLesson();
        pilot.Fly(limit, [&]() -> Obstacle {
            if (lesson && CurrentLesson() != lesson)
                return {};
            if (pause && player.Time.Now() >= nextPicture)
            {
                WriteCheckedPicture(player, fmt::format("fight_{:02}", ++pictures));
                nextPicture += *pause;
            }

            auto* enemy = pilot.Sight.Find(chosen);
            if (enemy && !enemy->IsAlive && !isEndless)
                return {};
            // an ent becomes his own while he strikes at it
            if (!enemy || isEndless || !pilot.Sight.IsEnemy(*enemy))
                enemy = FindNearest(pilot.Sight, kind);
            if (!enemy)
            {
                const auto own = pilot.Sight.Own()->Position;
                pilot.Approach(BattleTutorialManager::InstanceExists() ? TutorialTarget().value_or(own)
                                                                       : pilot.Sight.SafeCentre(),
                               arrived);
                return "he sees no enemy";
            }
            chosen = enemy->Identity;
            pilot.Attack(*enemy, manner.Circles);
            return fmt::format("his enemy still has {} health", enemy->Health);
        });
    };
}

}
