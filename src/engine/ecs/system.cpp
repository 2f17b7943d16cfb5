/*
 * Gives a system its turn: Update decides whether there is work, Run calls the system's own code
 * and logs what it throws, and recorded commands are played last. A system must belong to a world
 * before its world, time or entities are asked for.
 */
#include "engine/ecs/system.h"

#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/ecs/world.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

System::System() = default;
System::~System() = default;

ECS::World& System::World() const
{
    if (!_world)
        throw InvalidOperationError("A system is used before it was added to a world.");
    return *_world;
}

ECS::EntityManager& System::EntityManager() { return World().EntityManager(); }
const WorldTime& System::Time() const { return World().Time(); }

CommandBuffer& System::PostUpdateCommands()
{
    if (!_commands)
        _commands = std::make_unique<CommandBuffer>(EntityManager());
    return *_commands;
}

std::string System::Text() const { return _world ? _type->Name() + " (" + _world->Name() + ")" : "System"; }

void System::Update()
{
    if (World()._isStopped)
        return;

    if (HasWork())
        Run();
    else
        _isRunning = false;

    if (_commands)
        _commands->Play(this);
}

void System::RequireSingleton(ComponentType type)
{
    _required.push_back(EntityManager().MakeQuery().All({type}));
    // Always wins over required singletons; otherwise they replace the system's own queries as the
    // condition.
    if (_runsWhen != RunsWhen::Always)
        _runsWhen = RunsWhen::SingletonsExist;
}

bool System::HasSingletons() const
{
    return std::ranges::none_of(_required, [](const Query& query) { return query.IsEmpty(); });
}

void System::Run()
{
    if (_isUpdating)
        throw InvalidOperationError(Text() + " is updated inside its own update.");

    ECS::World::UpdateScope scope(*_world);
    _isUpdating = true;
    try
    {
        if (!_isRunning)
            OnStartRunning();
        // Set only once OnStartRunning has returned: if that throws, OnUpdate is left out and the
        // next run starts with OnStartRunning again.
        _isRunning = true;
        OnUpdate();
    }
    catch (...)
    {
        EngineLog::Exception(std::current_exception(), this);
    }
    _isUpdating = false;
}

}
