#include "engine/ecs/entity_manager.h"

#include "engine/base/error.h"
#include "engine/ecs/query.h"
#include "tests/engine/ecs/components.h"

namespace Lib::Engine::ECS::Tests
{

class EntityManagerTest : public testing::Test
{
protected:
    EntityManagerTest() { RegisterTestComponents(); }

    EntityManager entities;
};

TEST_F(EntityManagerTest, HandlesOfGoneEntitiesAreSafeToAsk)
{
    auto first = entities.CreateEntity();
    EXPECT_EQ(first.ToString(), "0:1");

    auto gone = entities.CreateEntity(Archetype::Of<Health>());
    entities.DestroyEntity(gone);
    entities.ReuseEnded();
    auto heir = entities.CreateEntity(Archetype::Of<Health>());
    ASSERT_EQ(heir.Index, gone.Index);

    for (auto entity : {Entity::Null, gone, Entity{-1, 1}, Entity{7000, 1}, Entity{2, -1}, Entity{2, 0}})
    {
        EXPECT_FALSE(entities.Exists(entity)) << entity.ToString();
        EXPECT_FALSE(entities.Has<Health>(entity));
        EXPECT_EQ(entities.Find<Health>(entity), nullptr);
        EXPECT_FALSE(entities.Remove<Health>(entity));
        EXPECT_THROW(entities.Get<Health>(entity), InvalidOperationError);
        EXPECT_THROW(entities.Set(entity, Health{1}), InvalidOperationError);
        EXPECT_THROW(entities.Add<Health>(entity), InvalidOperationError);
        entities.DestroyEntity(entity);
    }
    EXPECT_TRUE(entities.Exists(heir));
}

TEST_F(EntityManagerTest, ErrorsNameTypeAndEntity)
{
    struct Unknown;
    auto entity = entities.CreateEntity();
    auto textOf = [](auto action) -> std::string {
        try
        {
            action();
            return "no error";
        }
        catch (const InvalidOperationError& error)
        {
            return error.Message();
        }
    };
    EXPECT_EQ(textOf([&] { entities.Get<Health>(entity); }), "Entity 0:1 has no Health.");
    EXPECT_EQ(textOf([&] { entities.Add<Health>({5, 2}); }), "Entity 5:2 is gone and can't get Health.");
    EXPECT_NE(textOf([&] { entities.Has<Unknown>(entity); }).find("Unknown is not registered"), std::string::npos);
    EXPECT_EQ(textOf([&] { entities.GetSingleton<Health>(); }), "No entity has Health, but one must.");
}

TEST_F(EntityManagerTest, AddStartsAComponentAnew)
{
    auto entity = entities.CreateEntity(Archetype::Of<Health, Buffer<Card>>());
    entities.Set(entity, Health{7});
    auto& cards = entities.Get<Buffer<Card>>(entity);
    for (int i = 0; i < 5; ++i)
        cards.Add({i});

    EXPECT_EQ(entities.Add<Health>(entity).Value, 0);
    EXPECT_TRUE(entities.Add<Buffer<Card>>(entity).IsEmpty());
    EXPECT_EQ(entities.Add(entity, Health{3}).Value, 3);
}

// A late change to an effect that has already ended must not hide its remains from whoever cleans up.
TEST_F(EntityManagerTest, RemnantsKeepCleanupComponentsOnly)
{
    Query remains = entities.MakeQuery().All<Prey>().None<Health>();
    auto entity = entities.CreateEntity(Archetype::Of<Health, Prey, TagTracked, Disabled>());
    entities.Set(entity, Prey{5});

    entities.DestroyEntity(entity);
    EXPECT_TRUE(entities.Exists(entity));
    EXPECT_FALSE(entities.IsAlive(entity));
    EXPECT_EQ(entities.Types(entity), (Archetype::Of<Prey, TagTracked>()));
    EXPECT_THROW(entities.Add<Disabled>(entity), InvalidOperationError);
    EXPECT_EQ(remains.Single(), entity);
    EXPECT_EQ(entities.Get<Prey>(entity).Value, 5);

    entities.DestroyEntity(entity);
    EXPECT_TRUE(entities.Exists(entity));
    entities.Remove<Prey>(entity);
    EXPECT_TRUE(entities.Exists(entity));
    entities.Remove<TagTracked>(entity);
    EXPECT_FALSE(entities.Exists(entity));

    entities.DestroyEntity(entities.CreateEntity(Archetype::Of<Prey>()));
    entities.DestroyAllEntities();
    EXPECT_EQ(entities.EntityCount(), 0);
    EXPECT_TRUE(remains.IsEmpty());
}

TEST_F(EntityManagerTest, EndedEntitiesLeaveTheirMemoryUntilTheUpdateEnds)
{
    for (int i = 0; i < 10; ++i)
        entities.CreateEntity(Archetype::Of<Health, Speed>());
    Query living = entities.MakeQuery().All<Health, Speed>();

    std::vector<Entity> born;
    living.ForEach([&](Entity entity, Health& health, Speed& speed) {
        entities.DestroyEntity(entity);
        for (int i = 0; i < 3; ++i)
            born.push_back(entities.CreateEntity(Archetype::Of<Health, Speed>()));
        health.Value = 77;
        speed.Value = 77;
    });
    ASSERT_EQ(born.size(), 30u);
    EXPECT_EQ(living.Entities(), born);
    for (auto entity : born)
        EXPECT_EQ(entities.Get<Health>(entity).Value + entities.Get<Speed>(entity).Value, 0);

    auto& cards = entities.Add(born.front(), Buffer<Card>{{1}, {2}, {3}});
    entities.Remove<Buffer<Card>>(born.front());
    cards.Add({4});
    EXPECT_EQ(cards.Count(), 1);

    entities.DestroyEntities(living);
    entities.ReuseEnded();
    EXPECT_LT(entities.CreateEntity().Index, 40);
}

TEST_F(EntityManagerTest, ThousandsMayBeCreatedInsideAPass)
{
    Query living = entities.MakeQuery().All<Health>();
    std::vector<Entity> expected;
    for (int i = 0; i < 10; ++i)
        expected.push_back(entities.CreateEntity(Archetype::Of<Health>()));

    int visits = 0;
    living.ForEach([&](Entity, Health& health) {
        health.Value = ++visits;
        for (int i = 0; i < 1000; ++i)
            expected.push_back(entities.CreateEntity(Archetype::Of<Health>()));
    });
    EXPECT_EQ(visits, 10);
    EXPECT_EQ(living.Entities(), expected);
}

TEST_F(EntityManagerTest, CopiesByRunTimeType)
{
    auto from = entities.CreateEntity(Archetype::Of<Health, TagBoss, Buffer<Card>>());
    auto to = entities.CreateEntity(Archetype::Of<Health, Buffer<Card>>());
    entities.Set(from, Health{42});
    entities.Copy(from, to, ComponentTypeOf<Health>());
    EXPECT_EQ(entities.Get<Health>(to).Value, 42);

    entities.Copy(from, to, ComponentTypeOf<TagBoss>());
    EXPECT_FALSE(entities.Has<TagBoss>(to));
    EXPECT_THROW(entities.Copy(from, to, ComponentTypeOf<Buffer<Card>>()), InvalidOperationError);
    EXPECT_THROW(entities.Copy(from, to, ComponentTypeOf<Speed>()), InvalidOperationError);
}

TEST_F(EntityManagerTest, SingletonsAreExactlyOne)
{
    EXPECT_FALSE(entities.HasSingleton<Health>());
    EXPECT_EQ(entities.FindSingleton<Health>(), nullptr);
    EXPECT_EQ(entities.FindSingletonEntity(ComponentTypeOf<Health>()), Entity::Null);
    EXPECT_THROW(entities.SetSingleton(Health{1}), InvalidOperationError);

    auto one = entities.CreateEntity(Archetype::Of<Health>());
    entities.SetSingleton(Health{5});
    EXPECT_EQ(entities.FindSingleton<Health>()->Value, 5);
    EXPECT_EQ(entities.SingletonEntity<Health>(), one);

    entities.CreateEntity(Archetype::Of<Health>());
    EXPECT_TRUE(entities.HasSingleton<Health>());
    EXPECT_THROW(entities.FindSingleton<Health>(), InvalidOperationError);
    EXPECT_THROW(entities.GetSingleton<Health>(), InvalidOperationError);
}

TEST_F(EntityManagerTest, QueriesOfOneDefinitionAreOne)
{
    Query query = entities.MakeQuery().All<Health, Speed>().None<TagDead>();
    Query same = entities.MakeQuery().None<Disabled, TagDead>().All<Speed>().All<Health>();
    Query wider = entities.MakeQuery().All<Health, Speed>().None<TagDead>().IncludeDisabled();
    EXPECT_EQ(query, same);
    EXPECT_EQ(std::hash<Query>()(query), std::hash<Query>()(same));
    EXPECT_NE(query, wider);
    EXPECT_THROW(query.ForEach([](Poison&) {}), InvalidOperationError);
    EXPECT_THROW(Query().Count(), InvalidOperationError);
}

TEST_F(EntityManagerTest, AnErrorLeavesAPassWithoutTrace)
{
    for (int i = 0; i < 5; ++i)
        entities.CreateEntity(Archetype::Of<Health>());
    Query query = entities.MakeQuery().All<Health>();
    EXPECT_THROW(query.ForEach([&](Entity, Health&) {
        query.ForEach([](Health& health) {
            if (++health.Value == 2)
                throw InvalidOperationError("stop");
        });
    }),
                 InvalidOperationError);
    int seen = 0;
    query.ForEach([&](const Health&) { ++seen; });
    EXPECT_EQ(seen, 5);
}

TEST(Buffer, KeepsItsOrder)
{
    Buffer<Card> cards{{1}, {2}, {3}, {4}};
    cards.RemoveAtSwapBack(1);
    cards.Insert(0, {9});
    cards.Insert(4, {8});
    cards.RemoveAt(1);
    auto copy = cards;
    auto moved = std::move(cards);
    std::vector<int> ids;
    for (auto card : copy)
        ids.push_back(card.Id);
    EXPECT_EQ(ids, (std::vector{9, 4, 3, 8}));
    EXPECT_EQ(moved.Count(), 4);
    EXPECT_TRUE(cards.IsEmpty());
    EXPECT_THROW(copy[4], IndexError);
    EXPECT_THROW(copy.RemoveAt(-1), IndexError);
    EXPECT_THROW(copy.Insert(5, {0}), IndexError);
}

}
