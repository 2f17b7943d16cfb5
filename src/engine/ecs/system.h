#pragma once

#include "engine/base/log_context.h"
#include "engine/ecs/command_buffer.h"
#include "engine/ecs/own_queries.h"
#include "engine/ecs/system_environment.h"
#include "engine/ecs/system_schedule.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Lib::Engine::ECS
{

class World;

// Seconds: of the whole program so far, and since the last step or frame.
struct WorldTime
{
    double Elapsed;
    float Delta;
};

// A step in the life of a world, run by its group.
//
// A system updates when it is declared Always(), when all singletons that it requires exist, when it has no
// queries of its own, or else when one of them matches. An error in it is logged and ends this update only.
class System : public ISystemEnvironment, public ILogContext
{
public:
    static void Declare(SystemSchedule&) {}

    System();
    System(const System&) = delete;
    System& operator=(const System&) = delete;
    ~System() override;

    // One turn, as its group gives it: decides whether to run, runs, and makes the deferred changes.
    void Update();

    ECS::EntityManager& EntityManager() override;

    // What is recorded between updates is made at the system's next turn, even if it doesn't run then.
    CommandBuffer& PostUpdateCommands() override;

    ECS::World& World() const;
    const WorldTime& Time() const;
    const SystemSchedule& Schedule() const { return _schedule; }
    SystemType Type() const { return *_type; }

    // "PoisonSystem (battle_12)"
    std::string Text() const override;

protected:
    // In the world, which holds the systems added before. An error keeps the system out of it.
    virtual void OnCreate() {}
    // before the first update, and before each one that follows a skipped turn
    virtual void OnStartRunning() {}
    virtual void OnUpdate() = 0;
    // in reverse order of adding, while all systems and entities are still there
    virtual void OnDestroy() {}

    // Such queries decide whether the system updates. Others are made by the entity manager.
    QueryBuilder MakeQuery() { return QueryBuilder(EntityManager(), &_queries); }

    template <class T>
    void RequireSingleton()
    {
        RequireSingleton(ComponentTypeOf<T>());
    }

    void RequireSingleton(ComponentType type);

private:
    friend class ECS::World;
    friend class SystemGroup;

    enum class RunsWhen : std::uint8_t
    {
        Always,
        SingletonsExist,
        QueryMatches
    };

    bool HasWork() const
    {
        if (_runsWhen == RunsWhen::QueryMatches)
            return _queries.IsEmpty() || _queries.AnyMatches();
        return _runsWhen == RunsWhen::Always || HasSingletons();
    }

    // Nothing to run, to note or to play. Inline, because most systems are idle in most ticks.
    bool IsIdle() const { return !_isRunning && !_commands && !HasWork(); }

    bool HasSingletons() const;
    void Run();

    // first what IsIdle reads
    bool _isRunning = false;
    bool _isUpdating = false;
    RunsWhen _runsWhen = RunsWhen::QueryMatches;
    std::unique_ptr<CommandBuffer> _commands;
    OwnQueries _queries;

    std::vector<Query> _required;
    ECS::World* _world = nullptr;
    std::optional<SystemType> _type;
    SystemSchedule _schedule;
};

}
