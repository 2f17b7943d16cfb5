#include "tests/programs/match/monster_trial.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/actors/monster_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/loop/clock.h"
#include "tests/support/monster_yard.h"

#include <glm/geometric.hpp>

#include <cstdio>
#include <set>

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using namespace Component::Stats;
using Configs::Actor::MonsterConfig;

namespace
{

// the seconds that a fresh fighter should need alone
constexpr std::pair<const char*, float> Monsters[] = {
    {"Boar", 4}, {"WildWolf", 3}, {"Spider", 5},       {"Zombie", 6},      {"Bloater", 4}, {"Turret", 10},
    {"Ent", 20}, {"Tusker", 20},  {"BroodMother", 20}, {"ZombieLord", 20}, {"Golem", 45},
};

const Vector2 Home(600, 600);

int TicksOf(float seconds) { return int(seconds / Lib::Engine::Clock::FixedStep()); }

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

// One monster, provoked by one fighter who can't die.
class Bout
{
public:
    Bout(const char* monster, const Configs::PlayerClassConfig& playerClass) : _mob(_yard.AddActor(monster, Home))
    {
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
        constexpr float seconds = 20;
        for (int half = 0; half < 2; ++half)
        {
            for (int tick = 0; tick < TicksOf(seconds); ++tick)
                Tick();
            _yard.Put(_mob, Home);
            _yard.Put(_fighter, Home + Vector2(0, 2));
        }
        return float(_lost) / (2 * seconds);
    }

    // With his weapon alone. Returns the seconds until the monster falls.
    float Fight(float limit)
    {
        int ticks = 0;
        for (; _entities.Has<TagAlive>(_mob) && ticks < TicksOf(limit); ++ticks)
        {
            Attack();
            Tick();
        }
        return float(ticks * Lib::Engine::Clock::FixedStep());
    }

    bool HasUsedAllCards() const
    {
        auto* config = _entities.Get<Component::Actor::ActorIdComponent>(_mob).Value.Resource();
        return _used.size() == CountCards(dynamic_cast<const MonsterConfig&>(*config));
    }

    int Lost() const { return _lost; }

private:
    void Attack()
    {
        using namespace Mechanic::Inventory::Model;
        auto& weapon = *_entities.Get<Component::Inventory::EquippedItems>(_fighter).ActiveWeaponAbility();
        auto way = _yard.PlaceOf(_mob) - _yard.PlaceOf(_fighter);
        bool isInReach = glm::length(way) < 0.75f * weapon.AutoAimRadius();
        auto* cast = _entities.Find<Component::Casting::CastingComponent>(_fighter);
        bool isReady = cast && cast->CurrentCastingDuration() >= weapon.CastingDuration;

        auto& input = _yard.Input(_fighter);
        input.MoveDirection = isInReach ? Vector2(0, 0) : glm::normalize(way);
        input.FiredAbilities = {
            {AbilityActionEnum::Attack, way / weapon.AutoAimRadius(),
             isReady && isInReach ? AbilityActionEventEnum::Released : AbilityActionEventEnum::Pressed}};
    }

    void Tick()
    {
        _yard.Run();
        int full = _entities.Get<HealthMax>(_fighter).Value;
        _lost += full - std::exchange(_entities.Get<Health>(_fighter).Value, full);
        if (auto* cast = _entities.Find<Impl::Server::Bots::Execution::LastExecutedAbility>(_mob))
            _used.insert(cast->Ability.Value());
    }

    MonsterYard _yard;
    ECS::EntityManager& _entities = _yard.Entities;
    Entity _mob, _fighter;
    int _lost = 0;
    std::set<int> _used;
};

bool DoesACapturedEntKillABoar()
{
    MonsterYard yard;
    yard.AddActor("Ent", Home);
    yard.AddFighter(Home - Vector2(0, 2));
    auto boar = yard.AddActor("Boar", Home + Vector2(0, 7));
    yard.Run(TicksOf(30));
    return yard.Entities.Has<TagDead>(boar);
}

}

int TryMonsters()
{
    int faults = 0;
    std::printf("%-12s %-10s %19s %16s %12s\n", "monster", "against", "standing, lost in 1 s", "falls after",
                "lost by then");
    for (auto [monster, seconds] : Monsters)
        for (auto& playerClass : Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes)
        {
            std::string fault;
            float perSecond;
            {
                Bout standing(monster, *playerClass);
                perSecond = standing.StandStill();
                fault = perSecond <= 0 ? "  HITS NOBODY" : !standing.HasUsedAllCards() ? "  LEAVES A CARD UNUSED" : "";
            }
            Bout fighting(monster, *playerClass);
            float time = fighting.Fight(3 * seconds);
            if (time < seconds / 2 || time > seconds * 2)
                fault += "  TOO WEAK OR STRONG";

            std::printf("%-12s %-10s %21.0f %6.1f s of %2.0f s %12d%s\n", monster, playerClass->Name().c_str(),
                        perSecond, time, seconds, fighting.Lost(), fault.c_str());
            faults += !fault.empty();
        }

    bool hasEntWon = DoesACapturedEntKillABoar();
    std::printf("A captured ent %s a boar.\n", hasEntWon ? "kills" : "DOES NOT KILL");
    return faults + !hasEntWon;
}

}
