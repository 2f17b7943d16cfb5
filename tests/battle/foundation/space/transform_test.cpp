/*
 * Checks the pass that carries child transforms along with their parents, first on one hand-made
 * family and then on a random forest. The fixture owns a world to which it adds just that system.
 * The random test makes its changes twice, in the world's components and in a plain list of
 * models, then places the models recursively, parents first, runs the pass and compares the poses.
 * A pose left unclear by a circle of parents is copied back into its model, so that both sides go
 * on from the same state.
 */
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/space/update_transform_system.h"
#include "engine/ecs/query.h"
#include "engine/ecs/world.h"

#include <cmath>
#include <numbers>
#include <random>

using namespace Lib::Engine;
using namespace Lib::Engine::ECS;
using namespace Mechanic::Battle::Impl::Shared::Component::Space;
using Mechanic::Battle::Impl::Shared::System::Transform::UpdateTransformSystem;
using enum FollowParentModes;

namespace
{

constexpr float Pi = std::numbers::pi_v<float>;

class TransformPass : public testing::Test
{
protected:
    TransformPass()
    {
        Mechanic::Battle::RegisterBattleComponents();
        world.AddSystem<UpdateTransformSystem>();
        world.SortSystems();
        entities.CreateEntity();
    }

    Entity Add(const TransformComponent& transform)
    {
        auto entity = entities.CreateEntity(Archetype::Of<TransformComponent>());
        entities.Set(entity, transform);
        return entity;
    }
    Entity AddChild(Entity parent, Vector2 place, float rotation, FollowParentModes mode)
    {
        return Add(TransformComponent::CreateChild(place, rotation, At(parent), parent, mode));
    }
    TransformComponent& At(Entity entity) { return entities.Get<TransformComponent>(entity); }

    void ExpectPose(Entity entity, Vector2 position, float rotation)
    {
        EXPECT_NEAR(At(entity).Position.x, position.x, 1e-4f);
        EXPECT_NEAR(At(entity).Position.y, position.y, 1e-4f);
        EXPECT_NEAR(At(entity).Rotation, rotation, 1e-4f);
    }

    World world{"transforms"};
    EntityManager& entities = world.EntityManager();
};

}

TEST_F(TransformPass, ChildrenFollowByTheirMode)
{
    auto parent = Add({{10, 0}, Pi / 2});
    // The parent's rotation of Pi / 2 turns the local {0, 1} into {1, 0}, so a child starts at {10
    // + 1, 0} before any pass has run.
    auto full = AddChild(parent, {0, 1}, 1, PositionAndRotation);
    auto place = AddChild(parent, {0, 1}, 0, Position);
    auto loose = AddChild(parent, {0, 1}, 0, Nothing);
    auto orphan = AddChild(parent, {0, 1}, 0, PositionAndRotation);
    for (auto child : {place, loose})
        ExpectPose(child, {11, 0}, Pi / 2);

    // written directly, as movement does
    At(parent).Position = {0, 5};
    At(parent).Rotation = Pi;
    world.UpdateSimulation();
    ExpectPose(parent, {0, 5}, Pi);
    // Turned by Pi, {0, 1} becomes {0, -1}, and 5 - 1 leaves 4. The first child adds its own 1 to
    // the new rotation; the second takes the new place but keeps Pi / 2, and the third keeps both.
    ExpectPose(full, {0, 4}, Pi + 1);
    ExpectPose(place, {0, 4}, Pi / 2);
    ExpectPose(loose, {11, 0}, Pi / 2);

    At(full).SetWorldPosition(entities, {6, 6});
    // The way back from the world: {6, 6} less the parent's {0, 5} is {6, 1}, and undoing the turn
    // by Pi gives {-6, -1}. The pass that follows must rebuild {6, 6} from it.
    EXPECT_NEAR(At(full).LocalPosition().x, -6, 1e-4f);
    EXPECT_NEAR(At(full).LocalPosition().y, -1, 1e-4f);
    world.UpdateSimulation();
    ExpectPose(full, {6, 6}, Pi + 1);

    // Whoever asks before the next pass must not see the orphan at its local pose.
    entities.DestroyEntity(parent);
    At(orphan).ActualizeTransform(entities);
    ExpectPose(orphan, {0, 4}, Pi);
    world.UpdateSimulation();
    ExpectPose(full, {6, 6}, Pi + 1);
    // With its parent gone the child is a root: it keeps its last world pose, and its local place
    // is now the same as the world one.
    EXPECT_EQ(At(full).Parent, Entity::Null);
    EXPECT_EQ(At(full).LocalPosition(), At(full).Position);
}

namespace
{

// What the pass must come to, written down without marks and queries.
struct Model
{
    enum State
    {
        Unseen,
        InWork,
        Done,
        // on a circle of parents or below one: whatever the pass makes of it
        Unclear
    };

    ECS::Entity Entity;
    Vector2 Position;
    float Rotation;
    // Index into the list of models, or -1 for a root. Dead models stay in the list, so an index
    // keeps its meaning.
    int Parent;
    FollowParentModes Mode;
    Vector2 LocalPosition;
    float LocalRotation;
    bool IsAlive = true;
    bool IsEnabled = true;
    State State = Unseen;
};

// Positive angles turn clockwise with y pointing up: {0, 1} by Pi / 2 gives {1, 0}.
Vector2 Turned(Vector2 vector, double angle)
{
    return {vector.x * std::cos(angle) + vector.y * std::sin(angle),
            vector.y * std::cos(angle) - vector.x * std::sin(angle)};
}

void Place(std::vector<Model>& models, Model& model)
{
    // Coming back to a model still in work means that its parents form a circle. For two that are
    // each other's parent, the first is marked here, and the mark passes to the second as the
    // calls return.
    if (model.State == Model::InWork)
        model.State = Model::Unclear;
    if (model.State != Model::Unseen)
        return;
    model.State = Model::InWork;

    // A dead parent is dropped only when the child is placed, and the child keeps the pose it had
    // last.
    if (model.Parent >= 0 && !models[model.Parent].IsAlive)
        model.Parent = -1;
    if (model.Parent >= 0)
    {
        auto& parent = models[model.Parent];
        Place(models, parent);
        if (parent.State == Model::Unclear || model.State == Model::Unclear)
        {
            model.State = Model::Unclear;
            return;
        }
        if (model.Mode != Nothing)
            model.Position = parent.Position + Turned(model.LocalPosition, parent.Rotation);
        if (model.Mode == PositionAndRotation)
            model.Rotation = parent.Rotation + model.LocalRotation;
    }
    model.State = Model::Done;
}

}

TEST_F(TransformPass, RandomForestsAgreeWithAPlainModel)
{
    std::mt19937 source(11);
    auto below = [&](int end) { return std::uniform_int_distribution(0, end - 1)(source); };
    auto place = [&] { return Vector2(below(200) - 100, below(200) - 100) * 0.125f; };

    std::vector<Model> models;
    int compared = 0;
    for (int tick = 0; tick < 400; ++tick)
    {
        for (int change = 0; change < 12; ++change)
        {
            if (models.size() < 60 || below(4) == 0)
            {
                auto pose = place();
                auto angle = static_cast<float>(below(6));
                models.push_back({.Entity = Add({pose, angle}),
                                  .Position = pose,
                                  .Rotation = angle,
                                  .Parent = -1,
                                  .Mode = Nothing,
                                  .LocalPosition = pose,
                                  .LocalRotation = angle});
                continue;
            }

            int index = below(static_cast<int>(models.size()));
            auto& model = models[index];
            if (!model.IsAlive)
                continue;
            auto& transform = At(model.Entity);
            switch (below(5))
            {
            case 0:
                // Only roots are moved directly; the pass would write over the position of a child
                // that follows.
                if (model.Parent < 0)
                    transform.Position = model.Position = place();
                break;
            case 1:
            {
                // any other one, also a later one and its own descendant
                int parent = below(static_cast<int>(models.size()));
                if (!models[parent].IsAlive || parent == index)
                    break;
                transform.Parent = models[parent].Entity;
                model.Parent = parent;
                transform.InheritMode = model.Mode = static_cast<FollowParentModes>(below(3));
                model.LocalPosition = place();
                model.LocalRotation = static_cast<float>(below(3));
                transform.SetLocalPosition(model.LocalPosition);
                transform.SetLocalRotation(model.LocalRotation);
                break;
            }
            case 2:
            case 3:
                if (model.IsEnabled)
                    entities.Add<Disabled>(model.Entity);
                else
                    entities.Remove<Disabled>(model.Entity);
                model.IsEnabled = !model.IsEnabled;
                break;
            default:
                if (below(3) == 0)
                {
                    entities.DestroyEntity(model.Entity);
                    model.IsAlive = false;
                }
            }
        }

        for (auto& model : models)
            model.State = Model::Unseen;
        // Disabled models are not placed for their own sake, yet an enabled child still brings its
        // disabled parent up to date through the recursion. The rest of the disabled must keep
        // their old pose.
        for (auto& model : models)
            if (model.IsAlive && model.IsEnabled)
                Place(models, model);
        world.UpdateSimulation();

        for (auto& model : models)
        {
            if (!model.IsAlive)
                continue;
            auto& transform = At(model.Entity);
            if (model.State == Model::Unclear)
            {
                // Takes over what the pass made of it, so that the next tick starts from the same
                // pose on both sides.
                model.Position = transform.Position;
                model.Rotation = transform.Rotation;
                continue;
            }
            ++compared;
            ASSERT_NEAR(transform.Position.x, model.Position.x, 0.01f) << "tick " << tick;
            ASSERT_NEAR(transform.Position.y, model.Position.y, 0.01f) << "tick " << tick;
            ASSERT_NEAR(transform.Rotation, model.Rotation, 0.001f) << "tick " << tick;
            ASSERT_FALSE(transform.IsProcessed);
        }
    }
    // Guards against a run in which nearly all poses are unclear: over 400 ticks this asks for
    // more than 25 compared poses a tick on average.
    EXPECT_GT(compared, 10000);
}
