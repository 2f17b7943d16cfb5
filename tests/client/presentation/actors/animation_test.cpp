#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/world_extensions.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/actors/update_actor_animation_system.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/abilities/ability_config.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/ecs/world.h"
#include "tests/client/presentation/actors/actor_test.h"

#include <numbers>
#include <ranges>
#include <sstream>

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Component;
using Client::Component::TagDataFromServer;
using Events::Payload::AbilityExecutionEvent;

namespace
{

// The server tells of actor 1, who faces east.
class Animation : public ActorTest
{
protected:
    Animation()
    {
        ECS::World::SetDefault(&world);
        world.AddSystem<System::UpdateActorAnimationSystem>(
            views.IdentityMap, world.AddSystem<System::Teams::UpdateTeammateSystem>(views));
        SortAllSystemAndAddTime(world);
        AddWorldToPlayerLoop(world);
    }

    void Show(const std::string& address, bool isOwn)
    {
        actor = &Take(address);
        const Entity view = views.IdentityMap[1] = actor->FindComponent<ECS::SceneNodeEntity>()->Entity();
        if ((_isOwn = isOwn))
            entities.Add<Client::Component::TagClientSidePredicted>(view);
    }

    // Frames stand between "|"; each has words for a snapshot's parts and for events, or none.
    void Play(const std::string& frames, const std::function<void()>& afterFrame)
    {
        for (auto frame : std::views::split(frames, '|'))
        {
            _data = Entity::Null;
            std::istringstream words{std::string(frame.begin(), frame.end())};
            for (std::string word; words >> word;)
                Tell(word);
            Pass(FrameTime);
            afterFrame();
            for (Entity told : std::exchange(_told, {}))
                entities.DestroyEntity(told);
        }
    }

    // a parameter, or the number of the current effect
    float Read(const std::string& name) const
    {
        if (name == "effect")
            return float(actor->FindComponent<ControlMaterialProxy>()->CurrentEffect());
        return actor->FindComponentBelow<Lib::Engine::Animator>()->GetFloat(Lib::Engine::AnimatorHash(name));
    }

    System::CreateIdentitySystem views{nullptr};
    ECS::World world{"client"};
    ECS::EntityManager& entities = world.EntityManager();
    Ref<SceneNode> actor;

private:
    void Tell(const std::string& word)
    {
        const auto blow = AbilityExecutionEvent{1, Shared::Animations::Ability::GreatSwordAttack, {}, false, {}};
        if (word == "later")
            Pass(0.6);
        else if (word == "predicted")
            entities.Add(_told.emplace_back(entities.CreateEntity()), blow);
        else if (word == "blow")
            entities.Add(FromServer(), blow);
        else if (word == "damage")
            entities.Add(FromServer(), Events::Payload::DamageEvent{{}, 1, {}});
        else
            TellState(word, Data());
    }

    void TellState(const std::string& word, Entity data)
    {
        using namespace Shared::Configs;
        auto& sword = Load<AbilityConfig>("Preloaded/Config/Abilities/GreatSword");
        if (word == "north")
            entities.Add(data, Movement::ActualVelocity{{{0, 5}}});
        else if (word == "east")
            entities.Add(data, Movement::ActualVelocity{{{5, 0}}});
        else if (word == "cast")
            entities.Add(data, Casting::CastingComponent(sword, AbilityType::Attack, {}, -1));
        else if (word == "captured")
            entities.Add(data, Mob::CaptureProgressComponent{{}, 0, 0, 0.5f, 0});
        else if (word == "invisible")
            entities.Add<Motion::Status::InvisibilityStatus>(data);
        else if (word == "astral")
            entities.Add<Stats::InAstralWorld>(data);
        else if (word == "spawning")
            entities.Add<Spawn::InSpawnProcess>(data);
        else if (word == "spawned")
            entities.Add<Spawn::EndingSpawnProcess>(data);
        else if (word == "won")
            entities.Add<Snapshot::TagBattleWin>(data);
        else if (word == "down")
            entities.Add<Stats::TagKnockedDown>(data);
        else if (word == "dead")
            entities.Add<Stats::TagDead>(data);
        else
            entities.Add<Stats::TagAlive>(data);
    }

    Entity FromServer() { return _told.emplace_back(entities.CreateEntity(ECS::Archetype::Of<TagDataFromServer>())); }

    Entity Data()
    {
        if (_data != Entity::Null)
            return _data;
        _data = FromServer();
        entities.Add(_data, Identity(1));
        entities.Add(_data, Space::TransformComponent({0, 0}, std::numbers::pi_v<float> / 2));
        if (_isOwn)
            entities.Add<Snapshot::TagMainPlayer>(_data);
        return _data;
    }

    std::vector<Entity> _told;
    Entity _data = Entity::Null;
    bool _isOwn = false;
};

}

TEST_F(Animation, FollowsSnapshotsAndRestsBetweenThem)
{
    constexpr float none = 0, hit = 1, death = 2, invisible = 3, astral = 4, appear = 6;
    const std::string own = "own", other = "Preloaded/Actors/PlayerMale";
    const struct
    {
        std::string Actor;
        const char* Frames;
        const char* Watched;
        std::vector<float> Values;
    } cases[] = {
        {other, "north || east", "VelocityX", {-5, -5, 0}},
        {other, "east | north dead | north won", "VelocityZ", {5, 5, 5}},
        {other, "cast || cast blow || alive", "Action", {152, 152, 252, 252, 0}},
        {other, "cast | cast won", "Action", {152, 0}},
        {other, "cast down | cast down", "Action", {0, 152}},
        {other, "down || alive | dead", "IsDead", {1, 1, 0, 1}},

        // the own blow is shown once, when it is predicted
        {own, "cast | cast predicted | cast | cast predicted | alive blow", "Action", {152, 252, 0, 0, 0}},
        {own, "cast predicted | cast blow | cast | alive | cast", "Action", {252, 0, 0, 0, 152}},
        {own, "cast predicted | alive | cast predicted | alive blow | alive blow", "Action", {252, 0, 252, 0, 0}},
        {own, "cast predicted | later later cast | alive blow", "Action", {252, 152, 252}},
        {own, "alive blow | alive", "Action", {252, 0}},

        {other, "invisible || invisible | alive", "effect", {invisible, invisible, invisible, none}},
        {other, "astral | damage | later astral | alive | astral", "effect", {astral, hit, none, none, astral}},
        {other, "dead damage | damage | spawning dead", "effect", {death, death, death}},
        {"Battle/Monsters/Wolf", "spawning || spawned", "effect", {appear, appear, none}},
        {"Battle/Monsters/Wolf", "spawning || spawned", "IsAppears", {1, 1, 0}},
        {"Battle/Monsters/Ent", "captured || alive", "CaptureProgress", {0.5f, 0.5f, 0}},
        {"Battle/Actors/Pillar", "east cast damage captured | dead", "effect", {hit, death}},
    };
    for (auto& c : cases)
    {
        Show(c.Actor == own ? other : c.Actor, c.Actor == own);
        std::vector<float> values;
        Play(c.Frames, [&] { values.push_back(std::round(Read(c.Watched) * 100) / 100); });
        EXPECT_EQ(values, c.Values) << c.Frames;
        ObjectPool::ReturnOrDestroy(*actor);
        Pass(1.1);
    }
}

}
