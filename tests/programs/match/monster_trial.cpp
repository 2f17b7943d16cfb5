/*
 * Tries each listed monster against each player class and prints a table of the outcome. A Bout
 * measures on a bare yard what the monster does to a fighter who stands still, and whether it uses
 * all its cards; a Hunt measures in a staged match how long a bot needs to kill it. Both heal the
 * fighter after each tick and add up what he had lost. TryMonsters averages the hunts, compares
 * them with the expected time and returns the number of faults, so 0 means that all went well.
 */
#include "tests/programs/match/monster_trial.h"

#include "battle/actors/monster_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "server/world/battle_services.h"
#include "tests/support/monster_yard.h"
#include "tests/support/staged/match.h"

#include <cstdio>
#include <set>

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using namespace Component::Stats;
using Configs::Actor::MonsterConfig;
using Lib::Engine::Pathfinding::BakedGraphProvider;

namespace
{

// the seconds that a fresh Veteran should need alone, with his way and his pauses
constexpr std::pair<const char*, float> Monsters[] = {
    {"Boar", 7}, {"WildWolf", 5}, {"Spider", 7},       {"Zombie", 8},      {"Bloater", 8}, {"Turret", 11},
    {"Ent", 40}, {"Tusker", 20},  {"BroodMother", 20}, {"ZombieLord", 20}, {"Golem", 45},
};

const Vector2 Home(600, 600);
const Vector2 OffTheIsland(200, 200);

// Rounds down to whole ticks.
int TicksOf(float seconds) { return int(seconds / Lib::Engine::Clock::FixedStep()); }

const Configs::Actor::ActorConfig& ActorOf(const std::string& name)
{
    return Lib::Engine::Deref(
        Lib::Engine::Resources::ResourceProvider::Instance().FindAtPath<Configs::Actor::ActorConfig>("Config/Actors/" +
                                                                                                     name));
}

// Answers how much he had lost.
int Heal(ECS::EntityManager& entities, Entity fighter)
{
    const int full = entities.Get<HealthMax>(fighter).Value;
    // The exchange writes full health and hands back the old value: with 100 at most and 80 left,
    // it stores 100 and the answer is 20.
    return full - std::exchange(entities.Get<Health>(fighter).Value, full);
}

// How many different cards the monster is expected to use. A circle may list the same card more
// than once, hence the set; the other strategies have a fixed number.
std::size_t CountCards(const MonsterConfig& monster)
{
    using enum MonsterConfig::Strategy;
    if (monster.SkillStrategy != MobCircleSkillStrategy)
        return monster.SkillStrategy == MobOneSkillStrategy ? 1 : 2;
    std::set<const void*> cards;
    for (auto& card : monster.MobCircleSkillStrategy.SkillCards)
        cards.insert(card.Config());
    return cards.size();
}

// One monster, provoked by one fighter who stands still and can't die.
class Bout
{
public:
    Bout(const char* monster, const Configs::PlayerClassConfig& playerClass) : _mob(_yard.AddActor(monster, Home))
    {
        // A monster that can be captured first gets six seconds with a fighter close by, before
        // the opponent enters, so that it has a captor when it is provoked.
        if (_entities.Has<Component::Mob::CaptureTargetComponent>(_mob))
        {
            _yard.AddFighter(Home - Vector2(0, 2.9f));
            _yard.Run(TicksOf(6));
        }
        _fighter = _yard.AddFighter(playerClass, Home + Vector2(0, 7));
        _yard.Run();
        _yard.Provoke(_mob, _fighter);
    }

    // First where he is, then at arm's length, since some monsters have a card for each. Returns the health lost in a
    // second.
    float StandStill()
    {
        // This is the length of each half, so the loss is divided by 40 seconds in the end: 400
        // health lost make 10 in a second.
        constexpr float seconds = 20;
        for (int half = 0; half < 2; ++half)
        {
            for (int tick = 0; tick < TicksOf(seconds); ++tick)
                Tick();
            // Both are put back, since the monster may have walked. The fighter now stands 2 units
            // away instead of 7. After the second half this no longer matters.
            _yard.Put(_mob, Home);
            _yard.Put(_fighter, Home + Vector2(0, 2));
        }
        return float(_lost) / (2 * seconds);
    }

    bool HasUsedAllCards() const
    {
        auto* config = _entities.Get<Component::Actor::ActorIdComponent>(_mob).Value.Resource();
        // Compares only the numbers, not which cards they are. The cast turns the actor's config
        // into a monster's and throws if it is of another kind.
        return _used.size() == CountCards(dynamic_cast<const MonsterConfig&>(*config));
    }

private:
    void Tick()
    {
        _yard.Run();
        _lost += Heal(_entities, _fighter);
        // Only the latest cast is kept on the monster, so it has to be collected on each tick.
        if (auto* cast = _entities.Find<Impl::Server::Bots::Execution::LastExecutedAbility>(_mob))
            _used.insert(cast->Ability.Value());
    }

    // Members are initialised in the order of their declaration. The yard must stay first, because
    // the entities and the monster are taken from it.
    MonsterYard _yard;
    ECS::EntityManager& _entities = _yard.Entities;
    Entity _mob, _fighter;
    int _lost = 0;
    std::set<int> _used;
};

// A bot alone with one monster, which he has provoked. He can't die.
class Hunt
{
public:
    Hunt(const BakedGraphProvider& graph, const char* monster, int playerClass)
        : _match({.Humans = 2, .Duel = {{"Veteran", playerClass}, {"Tutorial", 0}}}, graph, _statistics)
    {
        auto& players = _match.Battle().Players();
        _bot = players.EntryAt(0).Value.Entity;
        _other = players.EntryAt(1).Value.Entity;
        _match.ClearMap();
        _match.PutFighter(_bot, OffTheIsland);
        _match.PutFighter(_other, OffTheIsland);

        auto place = Staged::FindClearing(graph, 8);
        _mob = CreateActorAtPosition(_entities, _match.Battle().Services().Identities, place, 0, ActorOf(monster));
        // Without this, queries that leave out disabled entities would pass the monster by.
        _entities.Remove<ECS::Disabled>(_mob);
        if (_entities.Has<Component::Mob::CaptureTargetComponent>(_mob))
        {
            // it serves its captor for as long as he is near
            _match.PutFighter(_other, place - Vector2(0, 2.9f));
            _entities.Add<Component::Motion::Status::InvisibilityStatus>(_other);
            for (int tick = 0; tick < TicksOf(6); ++tick)
                Tick();
        }
        // The bot comes only after the capture, and the captor isn't moved away again, so the
        // monster keeps him near.
        _match.PutFighter(_bot, place + Vector2(0, 7));
        _match.Tick();
        // Naming the bot as the last to act on the monster is what provokes it. That needs him in
        // place, hence the tick before.
        _entities.Get<LastActingOnMe>(_mob).Value = _bot;
        // Drops whatever was counted while the monster was being captured.
        _lost = 0;
    }

    // Returns the seconds until the monster falls.
    float Fight(float limit)
    {
        int ticks = 0;
        // Stops at the limit as well, so a result close to the limit can mean that the monster
        // still stands.
        for (; _entities.Has<TagAlive>(_mob) && ticks < TicksOf(limit); ++ticks)
            Tick();
        return float(ticks * Lib::Engine::Clock::FixedStep());
    }

    int Lost() const { return _lost; }

private:
    void Tick()
    {
        _match.Tick();
        _lost += Heal(_entities, _bot);
        // The partner is healed too, but his losses aren't counted.
        Heal(_entities, _other);
    }

    // Declared before the match, whose constructor receives it.
    Impl::Server::NoBattleStatistics _statistics;
    Staged::Match _match;
    ECS::EntityManager& _entities = _match.Battle().Entities();
    Entity _mob, _bot, _other;
    int _lost = 0;
};

bool DoesACapturedEntKillABoar()
{
    // The fighter stands 2 units from the ent and the boar 7 units off on the other side; the boar
    // has to be dead after 30 seconds.
    MonsterYard yard;
    yard.AddActor("Ent", Home);
    yard.AddFighter(Home - Vector2(0, 2));
    auto boar = yard.AddActor("Boar", Home + Vector2(0, 7));
    yard.Run(TicksOf(30));
    return yard.Entities.Has<TagDead>(boar);
}

}

int TryMonsters(const BakedGraphProvider& graph)
{
    constexpr int Hunts = 5;

    auto& classes = Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes;
    int faults = 0;
    std::printf("%-12s %-10s %19s %16s %12s\n", "monster", "against", "standing, lost in 1 s", "falls after",
                "lost by then");
    // The number runs along with the classes, because a Hunt takes its class by index while a Bout
    // takes the config itself.
    for (auto [monster, seconds] : Monsters)
        for (int number = 0; auto& playerClass : classes)
        {
            std::string fault;
            float perSecond;
            {
                Bout standing(monster, *playerClass);
                perSecond = standing.StandStill();
                // Hitting nobody hides an unused card; at most one of the two is reported.
                fault = perSecond <= 0 ? "  HITS NOBODY" : !standing.HasUsedAllCards() ? "  LEAVES A CARD UNUSED" : "";
            }

            float time = 0;
            int lost = 0;
            for (int seed = 1; seed <= Hunts; ++seed)
            {
                // Each hunt gets its own seed before it is built, so the same five seeds serve all
                // monsters and classes.
                Lib::Engine::Random::Reseed(std::uint64_t(seed));
                Hunt hunt(graph, monster, number);
                // The limit lies above the accepted range, so a monster that is never killed shows
                // up as too strong. For 7 seconds the limit is 21 and the accepted mean 3.5 to 14.
                time += hunt.Fight(3 * seconds) / Hunts;
                // Whole numbers are divided here, so each hunt's share is rounded down and the
                // mean can come out up to 4 too low.
                lost += hunt.Lost() / Hunts;
            }
            ++number;
            if (time < seconds / 2 || time > seconds * 2)
                fault += "  TOO WEAK OR STRONG";

            std::printf("%-12s %-10s %21.0f %6.1f s of %2.0f s %12d%s\n", monster, playerClass->Name().c_str(),
                        perSecond, time, seconds, lost, fault.c_str());
            // Adds one per row, however many faults its text names.
            faults += !fault.empty();
        }

    bool hasEntWon = DoesACapturedEntKillABoar();
    std::printf("A captured ent %s a boar.\n", hasEntWon ? "kills" : "DOES NOT KILL");
    return faults + !hasEntWon;
}

}
