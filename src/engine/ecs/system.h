#pragma once

#include "engine/base/log_context.h"
#include "engine/ecs/command_buffer.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_environment.h"
#include "engine/ecs/system_schedule.h"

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
        _required.push_back(EntityManager().MakeQuery().All<T>());
    }

private:
    friend class ECS::World;
    friend class SystemGroup;

    // Nothing to run and nothing to play. Inline, because most systems are in most ticks.
    bool IsIdle() const
    {
        if (_isRunning || _isAlways || _commands || _queries.empty() || !_required.empty())
            return false;
        for (auto& query : _queries)
            if (!query.IsEmpty())
                return false;
        return true;
    }

    bool HasWork() const;
    void Run();

    std::vector<Query> _queries;
    std::vector<Query> _required;
    bool _isRunning = false;
    bool _isAlways = false;
    bool _isUpdating = false;
    std::unique_ptr<CommandBuffer> _commands;
    ECS::World* _world = nullptr;
    std::optional<SystemType> _type;
    SystemSchedule _schedule;
};

}
