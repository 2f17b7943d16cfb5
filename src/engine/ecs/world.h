#pragma once

#include "engine/base/receiver.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/system_group.h"

#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

namespace Lib::Engine::ECS
{

// Entities, the systems that work on them, and a time of their own. Several worlds live side by side.
//
// Set-up: make the world, add its systems, SortSystems(). Then let the frame loop call the three Update
// functions, or call them by hand. Errors of systems are logged and never leave these.
class World final : public Receiver
{
public:
    explicit World(std::string name);
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    const std::string& Name() const { return _name; }
    ECS::EntityManager& EntityManager() { return _entities; }

    const WorldTime& Time() const { return _time; }
    void SetTime(const WorldTime& time) { _time = time; }

    // Makes a system, runs its OnCreate and puts it into the group that it declares. A world has one system
    // of each class.
    template <class T, class... Args>
    T& AddSystem(Args&&... args)
    {
        // a smart pointer type per system would double the compile time of a list of systems
        return Enter<T>(std::unique_ptr<System>(new T(std::forward<Args>(args)...)));
    }

    template <class T>
    T& AddSystem(std::unique_ptr<T> system)
    {
        return Enter<T>(std::move(system));
    }

    // the system or group of that class, made if need be
    template <class T>
    T& ProvideSystem()
    {
        auto* system = FindSystem<T>();
        return system ? *system : AddSystem<T>();
    }
    SystemGroup& ProvideGroup(const GroupType& group);

    // of exactly this class, or none
    template <class T>
    T* FindSystem() const
    {
        return static_cast<T*>(FindSystem(SystemType::Of<T>()));
    }
    System* FindSystem(SystemType type) const;

    // The order of systems for all groups that have members in this list, of which any may be absent.
    void SetRunOrder(std::vector<SystemType> order) { _runOrder = std::move(order); }

    // Once, after the last system was added. Contradictions throw.
    void SortSystems();

    void UpdateInitialization() { UpdateRoot<InitializationSystemGroup>(); }
    void UpdateSimulation() { UpdateRoot<SimulationSystemGroup>(); }
    void UpdatePresentation() { UpdateRoot<PresentationSystemGroup>(); }

    // Lets the running system finish. No other one starts any more, whoever calls.
    void StopUpdates() { _isStopped = true; }

    // Ends systems and entities. Later calls do nothing; inside an update it throws.
    void Dispose();
    bool IsCreated() const { return _isCreated; }

    static void DisposeAll();

    // The world that scene nodes join. None at first and after its end.
    static World* Default();
    static void SetDefault(World* world);

private:
    friend class System;

    // Memory of ended entities waits for the end of the outermost update.
    class UpdateScope
    {
    public:
        explicit UpdateScope(World& world);
        ~UpdateScope();

    private:
        World& _world;
    };

    template <class G>
    void UpdateRoot()
    {
        if (auto* group = FindSystem<G>())
            group->Update();
    }

    template <class T>
    T& Enter(std::unique_ptr<System> system)
    {
        return static_cast<T&>(Add(std::move(system), SystemType::Of<T>(), typeid(T), T::Declare));
    }
    System& Add(std::unique_ptr<System> system, SystemType type, const std::type_info& info,
                void (*declare)(SystemSchedule& runs));

    const std::string _name;
    ECS::EntityManager _entities;
    WorldTime _time{};
    std::vector<std::unique_ptr<System>> _systems;
    std::vector<SystemType> _runOrder;
    int _updateDepth = 0;
    bool _isStopped = false;
    bool _isCreated = true;
    bool _isDisposing = false;
};

}
