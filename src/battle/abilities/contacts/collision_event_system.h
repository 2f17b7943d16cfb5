#pragma once

#include "battle/foundation/components/collision_type.h"
#include "battle/foundation/world/system_groups.h"

#include <cstdint>
#include <span>
#include <vector>

namespace Lib::Engine
{

class Collider2D;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class AddEngineColliderSystem;

// Ends the contact events of the last tick, before this tick's are made.
class DestroyCollisionEventsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<CollisionSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _events;
};

// Remembers whom shapes touch, and makes an event of each change. Derived systems find the touched colliders.
//
// - Whoever is touched for the first time is hit, then enters. He stays until he is no longer touched, and may enter
//   again without being hit.
// - A shape never takes more than its number of targets, not even after the first have left.
// - Who dodges doesn't enter, and may do so later. Who dies inside gets no event until he is no longer touched.
class ACollisionEventSystem : public ECS::System
{
public:
    // without a shape too, because those inside a vanished one must leave it
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<CollisionSystemGroup>().After<DestroyCollisionEventsSystem>().Always();
    }

protected:
    // what one test can find
    static constexpr int MaxCollisions = 50;

    void OnCreate() override;
    void OnUpdate() final;

    // calls ProcessCollisions for each shape
    virtual void UpdateImpl() = 0;

    // The first colliders are taken first. Returns how many targets entered.
    int ProcessCollisions(Entity shape, std::span<Lib::Engine::Collider2D* const> colliders, Entity caster,
                          int maxContacts, Component::ShapeData::CollisionType triggeredBy);

    const AddEngineColliderSystem& Twins() const { return *_twins; }
    std::int32_t EngineColliderLayerMask() const { return _engineColliderLayerMask; }

private:
    struct Contact
    {
        Entity Shape;
        Entity Target;
        bool IsInside;
        // in this tick
        bool IsTouched;
    };

    bool ProcessCollision(Entity shape, Entity target, Entity caster, int maxContacts,
                          Component::ShapeData::CollisionType triggeredBy);
    void RemoveUntouched();

    template <class T>
    void FireCollisionEvent(const T& event)
    {
        auto& commands = PostUpdateCommands();
        commands.Add(commands.CreateEntity(), event);
    }

    AddEngineColliderSystem* _twins = nullptr;
    std::int32_t _engineColliderLayerMask = 0;
    // everybody that a shape has ever hit, by shape, then target
    std::vector<Contact> _contacts;
};

}
