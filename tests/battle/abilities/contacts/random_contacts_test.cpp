/*
 * Plays battles at random and compares the contact events that area shapes tell with those that a
 * plain model expects. Chance moves, kills and replaces fighters and starts or restarts effects;
 * Contacts works out the events from the components; ToldEvents reads what the battle really told.
 * Both sides become multisets of short texts, so order is ignored but doubles count. Each round
 * has to go Change, Expect, Tick, Remember, because Expect uses the places that the last tick
 * left.
 */
#include "battle/abilities/contacts/dodged_collision_events.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/nodes/shapes/circle_shape_node.h"
#include "battle/abilities/nodes/shapes/shape_nodes.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/events/collision_payloads.h"
#include "engine/base/random.h"
#include "tests/battle/abilities/contacts/collision_battle.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <numbers>
#include <set>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component;
using namespace Battle::Events::Payload;
using Motion::Status::DodgeStatus;
using ShapeData::CollisionType;
using Space::TransformComponent;
using Stats::TagAlive;

namespace
{

// "hit 12:1 by 30:4"; those who dodge aren't told by whom
using Events = std::multiset<std::string>;

std::string Text(const char* what, Entity target, Entity shape = Entity::Null)
{
    auto text = what + (" " + target.ToString());
    return shape == Entity::Null ? text : text + " by " + shape.ToString();
}

// Everybody stands on whole numbers, and looks along an axis.
bool Touches(const ECS::EntityManager& entities, Entity shape, Vector2 target)
{
    auto& transform = entities.Get<TransformComponent>(shape);
    Vector2 way = target - transform.Position;
    if (auto* circle = entities.Find<ShapeData::CircleShapeData>(shape))
        return std::hypot(way.x, way.y) <= circle->Radius + 0.4f;

    auto& rect = entities.Get<ShapeData::RectShapeData>(shape);
    // Sine and cosine of a quarter turn are slightly off; rounding makes them exactly -1, 0 or 1.
    // Unturned, ahead is y and aside is x; after one quarter turn ahead is x.
    float s = std::round(std::sin(transform.Rotation)), c = std::round(std::cos(transform.Rotation));
    float aside = way.x * c - way.y * s, ahead = way.x * s + way.y * c;
    // The rectangle begins at the shape's place and reaches Height ahead. With Width 3 and Height
    // 4, a fighter of radius 0.4 counts up to 1.9 aside and from -0.4 to 4.4 ahead. A round
    // fighter would miss the outermost corners, but whole numbers never lie there.
    return std::abs(aside) <= rect.Width / 2 + 0.4f && ahead >= -0.4f && ahead <= rect.Height + 0.4f;
}

CollisionType TypeOf(const ECS::EntityManager& entities, Entity shape)
{
    auto* circle = entities.Find<ShapeData::CircleShapeData>(shape);
    return circle ? circle->TriggeredBy : entities.Get<ShapeData::RectShapeData>(shape).TriggeredBy;
}

// What shapes should tell: the rules, without anything clever.
class Contacts
{
public:
    explicit Contacts(CollisionBattle& battle) : _battle(battle) {}

    // to be called before the tick
    Events Expect()
    {
        _events.clear();
        ECS::Query shapes = _battle.Entities.MakeQuery().All<Trigger::ShapeContactSettings>();
        std::set<Entity> running;
        shapes.ForEach([&](Entity shape, Trigger::ShapeContactSettings& settings) {
            running.insert(shape);
            Test(shape, settings.MaxContacts);
        });
        // Shapes that are gone since the last round let go of everybody they held.
        for (auto& [shape, inside] : _inside)
            if (!running.contains(shape))
                Release(shape, inside);
        return _events;
    }

    // to be called after it: contacts are looked for where a tick leaves everybody
    void Remember()
    {
        _places.clear();
        for (Entity fighter : _battle.Fighters)
            if (auto* transform = _battle.Entities.Find<TransformComponent>(fighter))
                _places.emplace_back(fighter, transform->Position);
    }

private:
    void Test(Entity shape, int maxContacts)
    {
        // The caster's place is the one Change may just have set, whereas targets are still where
        // the last tick left them.
        Vector2 caster = _battle.Entities.Get<TransformComponent>(_battle.Caster).Position;
        auto targets = _places;
        std::erase_if(targets, [&](auto& target) { return !Touches(_battle.Entities, shape, target.second); });
        // Nearest first decides who gets the limited contacts; equals keep the order of Fighters.
        std::ranges::stable_sort(targets, {}, [&](auto& target) {
            Vector2 way = target.second - caster;
            return way.x * way.x + way.y * way.y;
        });

        auto& known = _known[shape];
        auto gone = _inside[shape];
        for (auto& [target, place] : targets)
        {
            // Known targets may come back, strangers are passed over once the limit is full. With
            // a limit of 2, a third fighter is ignored even after the first two have left. A dodge
            // makes nobody known and so uses nothing up.
            if (!known.contains(target) && int(known.size()) >= maxContacts)
                continue;
            // Erased before IsTaken is asked: somebody who dies inside gets neither stay nor exit
            // while still within reach.
            gone.erase(target);
            if (IsTaken(target, TypeOf(_battle.Entities, shape)))
                Touch(shape, target);
        }
        Release(shape, gone);
    }

    bool IsTaken(Entity target, CollisionType type)
    {
        auto& entities = _battle.Entities;
        if (!entities.Has<TagAlive>(target))
            return false;
        // Team 1 is the friends'. For a type that is neither Any nor Friend the comparison below
        // becomes false == isFriend, so it takes the others.
        bool isFriend = entities.Get<Teams::TeamId>(target).Id == 1;
        return type == CollisionType::Any || (type == CollisionType::Friend) == isFriend;
    }

    void Touch(Entity shape, Entity target)
    {
        bool isInside = _inside[shape].contains(target);
        // A dodge changes neither set: somebody not yet inside is told as a miss again in each
        // tick of touching, and somebody inside stays inside and is told as a dodge. The caster's
        // own dodge doesn't count.
        if (target != _battle.Caster && _battle.Entities.Has<DodgeStatus>(target))
        {
            _events.insert(Text(isInside ? "dodge" : "miss", target));
            return;
        }
        if (isInside)
        {
            _events.insert(Text("stay", target, shape));
            return;
        }
        // One hit for each pair of shape and target; after leaving and returning only enter is
        // told.
        if (_known[shape].insert(target).second)
            _events.insert(Text("hit", target, shape));
        _inside[shape].insert(target);
        _events.insert(Text("enter", target, shape));
    }

    // Taken by value, because Expect passes the very set from which this erases.
    void Release(Entity shape, std::set<Entity> targets)
    {
        for (Entity target : targets)
        {
            _events.insert(Text("exit", target, shape));
            _inside[shape].erase(target);
        }
    }

    CollisionBattle& _battle;
    std::vector<std::pair<Entity, Vector2>> _places;
    // _inside is part of _known: who enters is in both, who leaves is dropped from _inside alone.
    std::map<Entity, std::set<Entity>> _inside, _known;
    Events _events;
};

Events ToldEvents(ECS::EntityManager& entities)
{
    Events told;
    auto tell = [&]<class T>(const char* what, std::type_identity<T>) {
        ECS::Query events = entities.MakeQuery().template All<T>();
        events.ForEach([&](T& event) {
            if constexpr (requires { event.Shape; })
                told.insert(Text(what, event.Target, event.Shape));
            else
                told.insert(Text(what, event.Target));
        });
    };
    tell("hit", std::type_identity<OneShotCollisionEvent>());
    tell("enter", std::type_identity<OnEnterCollisionEvent>());
    tell("stay", std::type_identity<OnStayCollisionEvent>());
    tell("exit", std::type_identity<OnExitCollisionEvent>());
    tell("miss", std::type_identity<OnEnterDodgedCollisionEvent>());
    tell("dodge", std::type_identity<OnStayDodgedCollisionEvent>());
    return told;
}

// Lets everything happen that can change a contact.
class Chance
{
public:
    Chance(CollisionBattle& battle, int seed) : _battle(battle), _random(seed)
    {
        _battle.Entities.Set(_battle.Caster, ColliderRadius{0.4f});
        // The caster takes index 0. It moves, turns and dodges like the rest, but the checks of
        // index > 0 keep it from dying or being replaced, since Contacts reads its place and
        // effects start from it.
        _battle.Fighters.push_back(_battle.Caster);
        for (int i = 0; i < 8; ++i)
            _battle.AddFighter(Place(), 1 + i % 2);
    }

    void Change()
    {
        auto& entities = _battle.Entities;
        // The upper bound of Next is excluded, or this index could run past the end. So places go
        // from -4 to 4, and a new fighter's team is 1 or 2.
        int index = _random.Next(0, int(_battle.Fighters.size()));
        Entity fighter = _battle.Fighters[index];
        entities.Set(fighter, TransformComponent(Place(), float(_random.Next(0, 4)) * std::numbers::pi_v<float> / 2));
        if (Is(10))
            Toggle<DodgeStatus>(fighter);
        if (Is(20) && index > 0)
            Toggle<TagAlive>(fighter);
        if (Is(50) && index > 0)
        {
            entities.DestroyEntity(fighter);
            _battle.Fighters.erase(_battle.Fighters.begin() + index);
            _battle.AddFighter(Place(), _random.Next(1, 3));
        }

        // Effects also end by themselves after 1.5 seconds. Their entities have no transform any
        // more and are forgotten here, which makes room for new ones.
        std::erase_if(_effects, [&](Entity effect) { return !entities.Has<TransformComponent>(effect); });
        if (_effects.size() < 3)
            _effects.push_back(_battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Areas")));
        else if (Is(10))
            Restart(_effects[_random.Next(0, 2)]);
        else if (Is(20))
            entities.DestroyEntity(_effects[0]);
    }

private:
    bool Is(int oneIn) { return _random.Next(0, oneIn) == 0; }
    Vector2 Place() { return {_random.Next(-4, 5), _random.Next(-4, 5)}; }

    template <class T>
    void Toggle(Entity fighter)
    {
        if (_battle.Entities.Has<T>(fighter))
            _battle.Entities.Remove<T>(fighter);
        else
            _battle.Entities.Add(fighter, T{});
    }

    void Restart(Entity effect)
    {
        auto& effects = *_battle.World.FindSystem<System::EffectSystem>();
        auto context = effects.CreateEffectContext(effects, effect);
        // Each node with a lifecycle is started again with a chance of one in two, even if it has
        // already ended, as the effect outlasts its shapes.
        for (auto& [guid, node] : context.EffectConfig.Nodes)
            if (auto* lifecycleNode = dynamic_cast<ILifecycleNode*>(node.get()); lifecycleNode && Is(2))
                lifecycleNode->GetStartInput().OnTriggered.Invoke(context);
    }

    CollisionBattle& _battle;
    Lib::Engine::RandomStream _random;
    std::vector<Entity> _effects;
};

}

TEST(RandomContacts, EqualThePlainRules)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload({{"Areas.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "enemies": { "$type": "CircleShapeNode", "Lifecycle": { "Duration": 0.4 } },
        "friends": { "$type": "RectShapeNode", "Lifecycle": { "Duration": 0.7 },
          "Shape": { "Width": 3, "Height": 4, "TriggeredBy": "Friend" } },
        "two": { "$type": "CircleShapeNode", "Lifecycle": { "Duration": 0.9 }, "Shape": { "TriggeredBy": "Any" },
          "ShapeCommon": { "LimitContactsCount": true, "MaxContactsCount": 2 } },
        "effect": { "$type": "WaitNode", "Lifecycle": { "Duration": 1.5 } } },
        "Edges": [ "start.OnStart -> enemies.Start", "start.OnStart -> friends.Start", "start.OnStart -> two.Start",
          "start.OnStart -> effect.Start" ] })"}});
    std::map<std::string, int> counts;
    for (int seed = 0; seed < 5; ++seed)
    {
        CollisionBattle battle;
        Chance chance(battle, seed);
        Contacts contacts(battle);
        for (int tick = 0; tick < 500; ++tick)
        {
            chance.Change();
            auto expected = contacts.Expect();
            battle.Tick();
            contacts.Remember();
            // Stops at the first difference, as the model's sets would be astray from there on.
            ASSERT_EQ(ToldEvents(battle.Entities), expected) << "seed " << seed << ", tick " << tick;
            for (auto& event : expected)
                ++counts[event.substr(0, event.find(' '))];
        }
    }
    // Guards against a test that proves nothing: all six kinds of event have to occur, and each
    // more than 50 times.
    for (auto& [what, count] : counts)
        EXPECT_GT(count, 50) << what;
    EXPECT_EQ(counts.size(), 6u);
}

}
