#pragma once

#include "battle/foundation/components/commands.h"
#include "battle/foundation/components/spectation_components.h"

#include <cstdint>

namespace Mechanic::Battle
{

// What a player can ask of his battle. All but Invalidate need a valid one.
class IPlayerBattle
{
public:
    using CommandsSnapshot = Impl::Shared::Component::Commands::CommandsSnapshot;
    using ScrollDirection = Impl::Shared::Component::Spectation::ScrollDirection;

    virtual ~IPlayerBattle() = default;

    virtual bool IsValid() const = 0;

    // He is sent the whole state, or that he has no battle.
    virtual void Invalidate() = 0;

    virtual void AcceptInput(CommandsSnapshot commandsSnapshot) = 0;
    virtual void ConfirmStartPosition() = 0;
    virtual void SelectStartPosition(std::int32_t positionId) = 0;
    virtual void GetDeploySettings() = 0;
    virtual void GetBattleSettings() = 0;
    virtual void CollectLoot(std::uint32_t lootId) = 0;
    virtual void ScrollSpectator(ScrollDirection direction) = 0;
};

}
