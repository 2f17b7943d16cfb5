#include "engine/base/error.h"
#include "engine/ecs/command_buffer.h"
#include "engine/ecs/query.h"
#include "tests/engine/ecs/components.h"

#include <random>
#include <set>

// Compares a world with a plain model of the rules over many random changes, some of them made inside
// passes and through command buffers.
namespace Lib::Engine::ECS::Tests
{

namespace
{

enum Type
{
    HasHealth,
    HasSpeed,
    IsDead,
    IsBoss,
    IsDisabled,
    HasCards,
    IsPrey,
    IsTracked,
    TypeCount
};
using Types = std::set<int>;

const ComponentType& Real(int type)
{
    static const ComponentType types[] = {ComponentTypeOf<Health>(),   ComponentTypeOf<Speed>(),
                                          ComponentTypeOf<TagDead>(),  ComponentTypeOf<TagBoss>(),
                                          ComponentTypeOf<Disabled>(), ComponentTypeOf<Buffer<Card>>(),
                                          ComponentTypeOf<Prey>(),     ComponentTypeOf<TagTracked>()};
    return types[type];
}

Archetype Real(const Types& types)
{
    Archetype real;
    for (int type : types)
        real.Add(Real(type));
    return real;
}

Types CleanupPart(const Types& types)
{
    Types part;
    for (int type : {IsPrey, IsTracked})
        if (types.contains(type))
            part.insert(type);
    return part;
}

// What a world should hold, in the order of creation.
struct ModelEntity
{
    Entity Handle;
    Types Has;
    int Health = 0;
    std::vector<int> Cards;
    bool IsRemnant = false;
};

struct ModelQuery
{
    Types All, Any, None;
    bool IncludesDisabled = false;

    bool Holds(const Types& types) const
    {
        auto has = [&](int type) { return types.contains(type); };
        if (!std::ranges::all_of(All, has) || std::ranges::any_of(None, has) ||
            (!Any.empty() && std::ranges::none_of(Any, has)))
            return false;
        return !has(IsDisabled) || IncludesDisabled || All.contains(IsDisabled) || Any.contains(IsDisabled);
    }
};

class RandomWorld
{
public:
    RandomWorld()
    {
        _definitions = {{{HasHealth}, {}, {}},
                        {{HasHealth, HasSpeed}, {}, {}},
                        {{HasHealth}, {}, {IsDead}},
                        {{}, {IsDead, IsBoss}, {}},
                        {{HasHealth}, {HasCards, HasSpeed}, {IsBoss}},
                        {{IsDisabled}, {}, {}},
                        {{HasHealth}, {IsDisabled, IsDead}, {}},
                        {{HasHealth}, {}, {IsBoss}, true}};
        for (auto& definition : _definitions)
            Declare(definition);
        // these are declared later, when there are entities
        _definitions.push_back({{IsPrey}, {}, {HasHealth}});
        _definitions.push_back({{}, {IsPrey, IsTracked}, {HasSpeed}});
        _definitions.push_back({{}, {}, {}});
        _definitions.push_back({{}, {}, {}, true});
    }

    void Run(int operations)
    {
        while (_operations < operations)
        {
            if (_queries.size() < _definitions.size() && _operations > 500 * static_cast<int>(_queries.size()))
                Declare(_definitions[_queries.size()]);
            Change(0);
            if (Chance(10))
                PlayCommands();
            if (Chance(20))
                _entities.ReuseEnded();
            if (Pick(500) == 0)
                DestroyAll();
            ASSERT_NO_FATAL_FAILURE(Compare());
        }
    }

    std::size_t CreatedSoFar() const { return _created; }

private:
    int Pick(int count) { return static_cast<int>(_random() % count); }
    bool Chance(int percent) { return Pick(100) < percent; }

    void Declare(const ModelQuery& model)
    {
        auto builder = _entities.MakeQuery();
        builder.All(Real(model.All)).Any(Real(model.Any)).None(Real(model.None));
        if (model.IncludesDisabled)
            builder.IncludeDisabled();
        _queries.push_back(builder);
    }

    Types RandomTypes()
    {
        Types types;
        for (int type = 0; type < TypeCount; ++type)
            if (Chance(type == IsPrey || type == IsTracked ? 10 : 35))
                types.insert(type);
        return types;
    }

    // mostly a living one, sometimes one of long ago
    Entity RandomHandle()
    {
        if (_model.empty() || Chance(5))
            return _gone.empty() ? Entity::Null : _gone[Pick(_gone.size())];
        return _model[Pick(_model.size())].Handle;
    }

    ModelEntity* Find(Entity entity)
    {
        auto found = std::ranges::find(_model, entity, &ModelEntity::Handle);
        return found == _model.end() ? nullptr : &*found;
    }

    // The rules, said plainly.
    void ModelCreate(Entity entity, const Types& types)
    {
        _model.push_back({entity, types, 0, {}, false});
        ++_created;
    }
    void ModelEnd(Entity entity)
    {
        _gone.push_back(entity);
        std::erase_if(_model, [&](auto& known) { return known.Handle == entity; });
    }
    void ModelDestroy(Entity entity)
    {
        auto* known = Find(entity);
        if (!known)
            return;
        known->Has = CleanupPart(known->Has);
        known->IsRemnant = true;
        if (known->Has.empty())
            ModelEnd(entity);
    }
    void ModelAdd(Entity entity, int type, int health)
    {
        auto* known = Find(entity);
        if (!known || known->IsRemnant)
            return;
        known->Has.insert(type);
        if (type == HasHealth)
            known->Health = health;
        if (type == HasCards)
            known->Cards.clear();
    }
    void ModelRemove(Entity entity, int type)
    {
        auto* known = Find(entity);
        if (known && known->Has.erase(type) && known->IsRemnant && known->Has.empty())
            ModelEnd(entity);
    }
    void ModelAppend(Entity entity, int card)
    {
        auto* known = Find(entity);
        if (known && known->Has.contains(HasCards))
            known->Cards.push_back(card);
    }

    void Change(int depth)
    {
        ++_operations;
        auto choice = Pick(100);
        if (choice < 15)
            Defer();
        else if (choice < 18 && depth < 2)
            Walk(depth);
        else
            ChangeAtOnce(choice);
    }

    void ChangeAtOnce(int choice)
    {
        auto entity = RandomHandle();
        auto* known = Find(entity);
        auto type = Pick(TypeCount);
        auto value = Pick(1000);
        if (choice < 35 && _model.size() < 60)
        {
            auto types = RandomTypes();
            ModelCreate(_entities.CreateEntity(Real(types)), types);
        }
        else if (choice < 50)
        {
            _entities.DestroyEntity(entity);
            ModelDestroy(entity);
        }
        else if (choice < 70)
        {
            if (!known || known->IsRemnant)
            {
                EXPECT_THROW(_entities.Add(entity, Real(type)), InvalidOperationError);
                return;
            }
            auto* component = _entities.Add(entity, Real(type));
            if (type == HasHealth)
                static_cast<Health*>(component)->Value = value;
            ModelAdd(entity, type, value);
        }
        else if (choice < 80)
        {
            if (auto* cards = _entities.Find<Buffer<Card>>(entity))
                cards->Add({value});
            ModelAppend(entity, value);
        }
        else
        {
            EXPECT_EQ(_entities.Remove(entity, Real(type)), known && known->Has.contains(type));
            ModelRemove(entity, type);
        }
    }

    void DestroyAll()
    {
        _entities.DestroyAllEntities();
        while (!_model.empty())
            ModelEnd(_model.back().Handle);
    }

    // records one command, and what it will mean
    void Defer()
    {
        auto entity = RandomHandle();
        auto type = Pick(TypeCount);
        auto value = Pick(1000);
        switch (Pick(5))
        {
        case 0:
        {
            if (_model.size() >= 60)
                return;
            auto types = RandomTypes();
            auto created = _commands.CreateEntity(Real(types));
            _commands.Add(created, Health{value});
            _commands.Add<Buffer<Card>>(created);
            _commands.Append(created, Card{value});
            _deferred.push_back([=, this] {
                ModelCreate(created, types);
                ModelAdd(created, HasHealth, value);
                ModelAdd(created, HasCards, 0);
                ModelAppend(created, value);
            });
            return;
        }
        case 1:
            _commands.DestroyEntity(entity);
            _deferred.push_back([=, this] { ModelDestroy(entity); });
            return;
        case 2:
            _commands.Add(entity, Health{value});
            _deferred.push_back([=, this] { ModelAdd(entity, HasHealth, value); });
            return;
        case 3:
            _commands.Append(entity, Card{value});
            _deferred.push_back([=, this] { ModelAppend(entity, value); });
            return;
        default:
            _commands.Remove(entity, Real(type));
            _deferred.push_back([=, this] { ModelRemove(entity, type); });
        }
    }

    void PlayCommands()
    {
        _commands.Play();
        for (auto& change : std::exchange(_deferred, {}))
            change();
    }

    // A pass that changes the world as it goes: it sees who matched at its start and still does.
    void Walk(int depth)
    {
        auto number = Pick(_queries.size());
        auto& definition = _definitions[number];
        std::vector<Entity> expected;
        for (auto& known : _model)
            if (definition.Holds(known.Has))
                expected.push_back(known.Handle);

        std::size_t next = 0;
        auto skipGone = [&] {
            for (; next < expected.size(); ++next)
                if (auto* known = Find(expected[next]); known && definition.Holds(known->Has))
                    return;
        };
        _queries[number].ForEach([&](Entity entity) {
            skipGone();
            ASSERT_LT(next, expected.size());
            EXPECT_EQ(entity, expected[next++]);
            if (Chance(30))
                Change(depth + 1);
        });
        skipGone();
        EXPECT_EQ(next, expected.size());
    }

    void Compare()
    {
        ASSERT_EQ(_entities.EntityCount(), static_cast<int>(_model.size()));
        for (std::size_t i = 0; i < _queries.size(); ++i)
        {
            std::vector<Entity> expected;
            for (auto& known : _model)
                if (_definitions[i].Holds(known.Has))
                    expected.push_back(known.Handle);
            ASSERT_EQ(_queries[i].Count(), static_cast<int>(expected.size())) << "query " << i;
            _queries[i].CopyTo(_found);
            ASSERT_EQ(_found, expected) << "query " << i << " after " << _operations;
        }

        for (auto& known : _model)
        {
            ASSERT_EQ(_entities.Types(known.Handle), Real(known.Has));
            if (known.Has.contains(HasHealth))
                ASSERT_EQ(_entities.Get<Health>(known.Handle).Value, known.Health);
            if (!known.Has.contains(HasCards))
                continue;
            auto& cards = _entities.Get<Buffer<Card>>(known.Handle);
            ASSERT_TRUE(std::ranges::equal(cards, known.Cards, {}, &Card::Id));
        }
    }

    std::mt19937 _random{12345};
    EntityManager _entities;
    CommandBuffer _commands{_entities};
    std::vector<Query> _queries;
    std::vector<ModelQuery> _definitions;
    std::vector<ModelEntity> _model;
    std::vector<Entity> _gone;
    std::vector<std::function<void()>> _deferred;
    std::vector<Entity> _found;
    int _operations = 0;
    int _created = 0;
};

}

TEST(RandomChanges, FollowThePlainModel)
{
    RegisterTestComponents();
    RandomWorld world;
    world.Run(100'000);
    // enough to renumber the order of creation on the way
    EXPECT_GT(world.CreatedSoFar(), 8192u);
}

}
