#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"
#include "engine/ecs/system.h"

#include <memory_resource>
#include <unordered_map>

namespace Mechanic::Battle::Events::Impl::Server
{

class EventComponentSystem;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// How long fighters wait until they can use their abilities again.
//
// Each use of an ability adds its duration to what the fighter has to wait for it. That runs off all the time, and
// may never exceed the duration times the number of charges.
class CooldownSystem final : public ECS::System
{
public:
    using Ability = ResourceId<Configs::AbilityConfig>;

    static void Declare(ECS::SystemSchedule& runs) { runs.Always(); }

    // Takes a charge. False, and no change, when there is none.
    bool TryStartCooldown(Entity fighter, Ability ability);
    bool HasUnusedCooldownCharges(Entity fighter, Ability ability) const;

    // Returns how many of the seconds there were to take off. An amount below 0 lengthens the wait.
    float DecreaseAbilityCooldown(Entity fighter, Ability ability, float amount);

    bool IsUltimateInCoolDown(Entity fighter);
    void RefreshUltimateSkillCooldown(Entity player);

    // empty for somebody without one
    static Ability GetUltimate(ECS::EntityManager& entities, Entity fighter);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct Key
    {
        Entity Fighter;
        Ability Used;

        bool operator==(const Key&) const = default;
    };
    struct Hash
    {
        std::size_t operator()(const Key& key) const noexcept
        {
            return std::hash<Entity>()(key.Fighter) ^ std::hash<Ability>()(key.Used);
        }
    };

    float SecondsLeft(const Key& key) const;

    // cooldowns begin and end all the time, so they share memory
    std::pmr::unsynchronized_pool_resource _memory;
    std::pmr::unordered_map<Key, float, Hash> _secondsLeft{&_memory};
    ECS::Query _refreshed;
    bool _isUnknownAbilityLogged = false;
    Events::Impl::Server::EventComponentSystem* _events = nullptr;
};

}
