#include "engine/ecs/command_buffer.h"

#include "engine/base/error.h"
#include "engine/ecs/query.h"
#include "tests/engine/ecs/components.h"
#include "tests/engine/ecs/recording.h"

namespace Lib::Engine::ECS::Tests
{

class CommandBufferTest : public testing::Test
{
protected:
    CommandBufferTest() { RegisterTestComponents(); }

    EntityManager entities;
    CommandBuffer commands{entities};
};

// What is left of an entity with health 10 after commands, while something else may end it or its health.
TEST_F(CommandBufferTest, PlaysInOrderAndSkipsWhatIsGone)
{
    using Record = void (*)(CommandBuffer&, Entity);
    using Meanwhile = void (*)(EntityManager&, Entity);
    Meanwhile nothing = [](EntityManager&, Entity) {};
    Meanwhile destroy = [](EntityManager& all, Entity entity) { all.DestroyEntity(entity); };
    Meanwhile remove = [](EntityManager& all, Entity entity) { all.Remove<Health>(entity); };

    struct
    {
        const char* What;
        Record Commands;
        Meanwhile Before;
        Archetype Types;
        int Health;
    } cases[] = {
        {"add then remove leaves nothing",
         [](CommandBuffer& c, Entity e) {
             c.Add<TagMark>(e);
             c.Remove<TagMark>(e);
         },
         nothing, Archetype::Of<Health>(), 10},
        {"remove then add starts anew",
         [](CommandBuffer& c, Entity e) {
             c.Remove<Health>(e);
             c.Add<Health>(e);
         },
         nothing, Archetype::Of<Health>(), 0},
        {"each modifies its own part",
         [](CommandBuffer& c, Entity e) {
             for (int bit : {1, 4})
                 c.Modify<Health>(e, [bit](Health& health) { health.Value |= bit; });
         },
         nothing, Archetype::Of<Health>(), 15},
        {"one failure ends one command",
         [](CommandBuffer& c, Entity e) {
             c.Modify<Health>(e, [](Health&) { throw InvalidOperationError("broken"); });
             c.Set(e, Health{3});
         },
         nothing, Archetype::Of<Health>(), 3},
        {"an entity that ended stays ended",
         [](CommandBuffer& c, Entity e) {
             c.Add(e, Health{1});
             c.Add<Disabled>(e);
             c.Set(e, Health{1});
             c.Remove<Health>(e);
             c.DestroyEntity(e);
         },
         destroy,
         {},
         0},
        {"set and modify need their component, add does not",
         [](CommandBuffer& c, Entity e) {
             c.Set(e, Health{3});
             c.Modify<Health>(e, [](Health& health) { health.Value = 4; });
             c.Append(e, Card{1});
             c.Add<TagMark>(e);
         },
         remove, Archetype::Of<TagMark>(), 0},
    };

    auto errors = RecordedErrors::Start();
    for (auto& c : cases)
    {
        auto entity = entities.CreateEntity(Archetype::Of<Health>());
        entities.Set(entity, Health{10});
        c.Commands(commands, entity);
        c.Before(entities, entity);
        commands.Play();
        EXPECT_EQ(entities.Types(entity), c.Types) << c.What;
        auto* health = entities.Find<Health>(entity);
        EXPECT_EQ(health ? health->Value : 0, c.Health) << c.What;
    }
    errors->Stop();
    EXPECT_EQ(errors->Texts, std::vector<std::string>{"broken"});
}

TEST_F(CommandBufferTest, CreatedEntitiesCanBeNamedBeforeTheyExist)
{
    struct Link
    {
        Entity Target;
    };
    RegisterComponent<Link>("Link");

    Query all = entities.MakeQuery();
    auto later = commands.CreateEntity(Archetype::Of<Health>());
    auto other = commands.CreateEntity();
    commands.Add(other, Link{later});
    commands.Add(later, Poison{1, 2});
    commands.Add(later, Buffer<Card>{{1}, {2}, {3}});
    commands.Append(later, Card{4});
    EXPECT_FALSE(entities.Exists(later));
    auto direct = entities.CreateEntity();

    commands.Play();
    EXPECT_EQ(all.Entities(), (std::vector{direct, later, other}));
    EXPECT_EQ(entities.Get<Link>(other).Target, later);
    EXPECT_EQ(entities.Get<Poison>(later).Remaining, 2);
    EXPECT_EQ(entities.Get<Health>(later).Value, 0);
    EXPECT_EQ(entities.Get<Buffer<Card>>(later)[3].Id, 4);
}

}
