#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/components/mob_components.h"

#include <optional>

namespace Lib::Engine::ECS
{
class EntityManager;
}

// Who is friend and who is foe, as the player sees it.
namespace Mechanic::Battle::Impl::Client
{

enum class CaptureStateEnum : std::int32_t
{
    NotCaptured,
    CapturedPlayer,
    CapturedFoe,
    CapturedTeamMate,
};

// The defaults stand for what isn't known.
struct MainPlayerInfo
{
    std::int32_t TeamId = -1;
    std::uint32_t Identity = 0;
};

// none in a frame without his data
std::optional<MainPlayerInfo> TryGetMainPlayerInfoForRelations(ECS::EntityManager& entities);

CaptureStateEnum GetCapturedState(bool isCaptured, const Shared::Component::Mob::CaptureProgressComponent& capture,
                                  MainPlayerInfo player);

}
