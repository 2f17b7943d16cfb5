#pragma once

#include "battle/match/loot/loot_spawn_event.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "engine/base/curve.h"
#include "engine_support/pooling/poolable_object.h"

#include <vector>

namespace Mechanic::Battle::Events::Payload
{
struct LootPickedUpEvent;
}

namespace App::Client::Battle::Views
{

// Moves the model that it hangs below, and gives it back to its pool at the end. One curve tells how much of the way is
// done along the ground, the other in height; beyond 0 and 1 they make arcs.
class FlyingLootView final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::IStateReset
{
public:
    using Vector3 = Lib::Engine::Vector3;

    // The curves must outlive the flight. The aim may be none; else the flight follows it, for as long as it exists.
    void Init(float duration, const Lib::Engine::Curve& curveXZ, const Lib::Engine::Curve& curveY,
              const Vector3& aimPosition, Lib::Engine::Ref<Lib::Engine::Transform> aim);

    void ResetState() override { SetEnabled(false); }

    static void Describe(Lib::Engine::TypeBuilder<FlyingLootView>& type);

private:
    void OnUpdate() override;

    float _duration = 0; // seconds
    const Lib::Engine::Curve* _curveXZ = nullptr;
    const Lib::Engine::Curve* _curveY = nullptr;
    Vector3 _startPosition{0, 0, 0};
    double _startTime = 0;
    Lib::Engine::Ref<Lib::Engine::Transform> _aim;
    Vector3 _aimPosition{0, 0, 0};
};

}

namespace Mechanic::Battle::Impl::Client::System
{

// Lets dropped loot fly to where it will lie, and what a fighter uses up into his hand. The loot itself comes and goes
// by the server's word.
class StartFlyingLootSystem final : public ECS::System
{
public:
    // the others wait for the next frames
    static constexpr int MAX_LOOT_CREATED_PER_FRAME = 1;
    // whatever a server says
    static constexpr std::size_t MOST_WAITING = 200;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup>().Always();
    }

    explicit StartFlyingLootSystem(const IdentityMap& identities) : _identityMap(identities) {}

private:
    using LootSpawnEvent = Events::Payload::LootSpawnEvent;

    struct DelayedLoot
    {
        LootSpawnEvent Event;
        double StartTime;
    };

    void OnCreate() override;
    void OnUpdate() override;

    void CreateDelayedLoot();
    void ProcessLootPickUpEvents();
    void ProcessDelayedLoot();

    static void StartDrop(const LootSpawnEvent& event);
    void StartPickUp(const Events::Payload::LootPickedUpEvent& event, Vector2 position);

    const IdentityMap& _identityMap;
    std::vector<DelayedLoot> _delayedLootInit; // the longest waiting first
    ECS::Query _spawned;
    ECS::Query _pickedUp;
};

}
