/*
 * Owns a world's systems from adding to disposal and keeps a list of the worlds that exist. Add
 * registers a system, lets it declare itself and run OnCreate, then puts it into its group, which
 * ProvideGroup makes through Add in turn. Dispose ends the systems in reverse order, then closes
 * the entities, and the world takes no more systems.
 */
#include "engine/ecs/world.h"

#include "engine/base/engine_log.h"
#include "engine/base/error.h"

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

SystemGroup& World::ProvideGroup(const GroupType& group)
{
    auto* known = FindSystem(group.Type);
    if (!known)
    {
        auto made = group.Make();
        // Taken before the call, since arguments are evaluated in no fixed order and made may be
        // empty by the time typeid looks.
        auto& created = *made;
        known = &Add(std::move(made), group.Type, typeid(created), group.Declare);
    }
    return static_cast<SystemGroup&>(*known);
}

System& World::Add(std::unique_ptr<System> system, SystemType type, const std::type_info& info,
                   void (*declare)(SystemSchedule& runs))
{
    if (!_isCreated)
        throw DisposedError("World " + _name);
    if (FindSystem(type))
        throw InvalidOperationError("System " + type.Name() + " was added twice!");

    auto& added = *system;
    // FindSystem<T> casts on the strength of the stored type alone, so the object must be of
    // exactly that class.
    if (typeid(added) != info)
        throw ArgumentError("A system is added as " + type.Name() + ", but is of another class.", "system");
    added._world = this;
    added._type = type;
    declare(added._schedule);
    if (added._schedule.IsAlways() || dynamic_cast<SystemGroup*>(&added))
        added._runsWhen = System::RunsWhen::Always;
    // Listed before OnCreate, which can thus find it. The reference is to the object, not to the
    // vector's slot, so it holds when OnCreate adds more systems.
    _systems.push_back(std::move(system));
    try
    {
        added.OnCreate();
        // Roots join no group; otherwise the simulation group, as the default, would become a
        // member of itself.
        auto isRoot = type == SystemType::Of<InitializationSystemGroup>() ||
                      type == SystemType::Of<SimulationSystemGroup>() ||
                      type == SystemType::Of<PresentationSystemGroup>();
        if (!isRoot)
            ProvideGroup(added._schedule.Group())._members.push_back(&added);
    }
    catch (...)
    {
        // Joining the group came last, so no group keeps a pointer to the system destroyed here.
        std::erase_if(_systems, [&](auto& known) { return known.get() == &added; });
        throw;
    }
    return added;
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
    // A group made on demand is listed behind the system that needed it, so it ends first.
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
    // Destroys the last added first, an order that clear() doesn't promise.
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
    // Entities that ended between updates are dealt with here. A nested update only takes the
    // depth from 1 to 2 and back.
    if (_world._updateDepth++ == 0)
        _world._entities.ReuseEnded();
}

World::UpdateScope::~UpdateScope()
{
    if (--_world._updateDepth == 0)
        _world._entities.ReuseEnded();
}

}
