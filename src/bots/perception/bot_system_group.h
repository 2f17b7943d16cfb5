#pragma once

#include "battle/foundation/world/system_groups.h"
#include "engine/base/function_ref.h"
#include "engine/ecs/query.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Bots::BotSystemsSharedData
{

// Asks for living bots that have their preset: `_bots = BOT_COMPONENTS(MakeQuery()).All<More>();`
ECS::QueryBuilder BOT_COMPONENTS(ECS::QueryBuilder query);

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Bots perceive, choose a goal, plan and act.
class BotSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs);
};

// Spreads the bots' thinking over ten ticks. All systems that ask it in a tick get the same bots.
class BotSystemTimeSlicing final : public ECS::System
{
public:
    static constexpr std::int32_t TIME_SLICES_COUNT = 10;

    static void Declare(ECS::SystemSchedule& runs);

    std::int32_t FrameCount() const { return _frameCount; }

    // Visits every tenth of the bots. Not to be nested.
    void ForEachOfSlice(const ECS::Query& bots, Lib::Engine::FunctionRef<void(Entity)> visit);

protected:
    void OnUpdate() override { ++_frameCount; }

private:
    std::int32_t _frameCount = 0;
    // kept for its memory
    std::vector<Entity> _bots;
};

}
