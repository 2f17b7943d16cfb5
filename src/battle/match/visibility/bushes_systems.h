#pragma once

#include "battle/foundation/world/system_groups.h"
#include "config/forward.h"

#include <unordered_map>

namespace Mechanic::Battle::Impl::Shared::System
{

class ConditionalVisibilitySystem;
class SetActorsVisibilityToHumanPlayersSystem;

// For a while bushes don't hide who is hurt, or uses an ability that reveals him.
class VisibilityEventsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<VisibilitySystemGroup>().Before<ConditionalVisibilitySystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Reveal(Entity actor, float seconds);

    const Configs::Visibility::VisibilityConfig* _config = nullptr;
    ECS::Query _executions, _damages;
};

// A living player has a status for as long as bushes hide him, so that he knows it.
class BushesVisibilityStatusSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<VisibilitySystemGroup>().After<SetActorsVisibilityToHumanPlayersSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const Configs::StatusConfig* _status = nullptr;
    ECS::Query _players;
    // Entity::Null while he isn't hidden
    std::unordered_map<Entity, Entity> _playerToStatusHolder;
};

}
