#include "engine/ecs/world.h"

#include "engine/base/engine_log.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

namespace
{

std::vector<World*>& Worlds()
{
    static std::vector<World*> worlds;
    return worlds;
}

World* defaultWorld = nullptr;

}

World::World(std::string name) : _name(std::move(name)) { Worlds().push_back(this); }

World::~World()
{
    try
    {
        Dispose();
    }
    catch (...)
    {
        EngineLog::Exception(std::current_exception());
    }
    std::erase(Worlds(), this);
}

World* World::Default() { return defaultWorld; }
void World::SetDefault(World* world) { defaultWorld = world; }

System* World::FindSystem(SystemType type) const
{
    for (auto& system : _systems)
        if (system->Type() == type)
            return system.get();
    return nullptr;
}

void World::Add(std::unique_ptr<System> system, SystemType type, SystemSchedule schedule)
{
    if (!_isCreated)
        throw DisposedError("World " + _name);
    if (FindSystem(type))
        throw InvalidOperationError("System " + type.Name() + " was added twice!");

    auto& added = *system;
    added._world = this;
    added._type = type;
    added._schedule = std::move(schedule);
    if (dynamic_cast<SystemGroup*>(&added))
        added._schedule.Always();
    _systems.push_back(std::move(system));
    try
    {
        added.OnCreate();
        auto isRoot = type == SystemType::Of<InitializationSystemGroup>() ||
                      type == SystemType::Of<SimulationSystemGroup>() ||
                      type == SystemType::Of<PresentationSystemGroup>();
        if (!isRoot)
            added._schedule.Group().Provide(*this)._members.push_back(&added);
    }
    catch (...)
    {
        std::erase_if(_systems, [&](auto& known) { return known.get() == &added; });
        throw;
    }
}

void World::SortSystems()
{
    for (auto& system : _systems)
        if (auto* group = dynamic_cast<SystemGroup*>(system.get()))
            group->Sort(_runOrder);
}

void World::Dispose()
{
    if (!_isCreated || _isDisposing)
        return;
    if (_updateDepth > 0)
        throw InvalidOperationError("World " + _name + " can't be disposed inside its own update.");

    _isDisposing = true;
    for (auto i = _systems.size(); i-- > 0;)
    {
        try
        {
            _systems[i]->OnDestroy();
        }
        catch (...)
        {
            EngineLog::Exception(std::current_exception(), _systems[i].get());
        }
    }
    while (!_systems.empty())
        _systems.pop_back();
    _entities.Close();
    _isCreated = false;
    if (defaultWorld == this)
        defaultWorld = nullptr;
}

void World::DisposeAll()
{
    for (auto* world : std::vector(Worlds()))
        world->Dispose();
}

World::UpdateScope::UpdateScope(World& world) : _world(world)
{
    if (_world._updateDepth++ == 0)
        _world._entities.ReuseEnded();
}

World::UpdateScope::~UpdateScope()
{
    if (--_world._updateDepth == 0)
        _world._entities.ReuseEnded();
}

}
