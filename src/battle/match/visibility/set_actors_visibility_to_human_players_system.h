/*
 * Joins the list of nearby actors, the teams and the visibility answers into bits on the actors
 * themselves, one bit for each human.
 */
#pragma once

#include "battle/match/visibility/visibility_system.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Keeps each human's bit in the SeenByHumanPlayers of those whom he sees: clients hide all others.
class SetActorsVisibilityToHumanPlayersSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        // IsVisible reads the building components that the first system writes and the sets that
        // the second fills. Run before them, this system would set bits from the state of an
        // earlier tick.
        runs.In<VisibilitySystemGroup>().After<ConditionalVisibilitySystem, DistanceVisibilitySystem>();
    }

    SetActorsVisibilityToHumanPlayersSystem(const VisibilitySystemTimeSlicing& slicing,
                                            const CatchActorsAroundPlayersSystem& actors, VisibilitySystem& visibility,
                                            TeammateSystem& teams)
        : _slicing(slicing),
          _actors(actors),
          _visibility(visibility),
          _teams(teams)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Refresh(Entity player);
    void SetBits(Entity player, std::span<const Entity> actors, bool isSeen);

    const VisibilitySystemTimeSlicing& _slicing;
    const CatchActorsAroundPlayersSystem& _actors;
    VisibilitySystem& _visibility;
    TeammateSystem& _teams;
    ECS::Query _humans, _longDeadHumans;
    // Must match the bits set on the human's last turn, since they are cleared from this list
    // alone.
    std::unordered_map<Entity, std::vector<Entity>> _playerToPreviouslyVisibleTargets;
};

}
