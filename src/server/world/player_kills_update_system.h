#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Counts the fighters whom each fighter has killed, himself or by his summons.
class PlayerKillsUpdateSystem final : public ECS::System
{
protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _deaths;
};

}
