/*
 * On a human's turn, takes his bit from the actors he was last found to see, asks anew about those
 * around him and his teammates, and sets the bit on those who are visible. The remembered list
 * spares a walk through all actors to find the old bits. Once he is long dead, his bits are taken
 * back and the list is dropped.
 */
#include "battle/match/visibility/set_actors_visibility_to_human_players_system.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Snapshot::TagPlayer;

void SetActorsVisibilityToHumanPlayersSystem::OnCreate()
{
    _humans = MakeQuery().All<TagPlayer, HumanPlayerId>().None<TagLongDead>();
    _longDeadHumans = MakeQuery().All<TagPlayer, HumanPlayerId, TagLongDead>();
}

void SetActorsVisibilityToHumanPlayersSystem::OnUpdate()
{
    _slicing.ForEachInSlice(_humans, [&](Entity player) { Refresh(player); });
    _longDeadHumans.ForEach([&](Entity player) {
        // Extracting removes the entry, so in later ticks a long dead human costs one lookup.
        if (auto last = _playerToPreviouslyVisibleTargets.extract(player))
            SetBits(player, last.mapped(), false);
    });
}

void SetActorsVisibilityToHumanPlayersSystem::Refresh(Entity player)
{
    auto& visible = _playerToPreviouslyVisibleTargets[player];
    // This must come before the list is refilled, or actors who dropped out of it would keep the
    // bit.
    SetBits(player, visible, false);

    visible.clear();
    visible.reserve(EntitySet::UsualLimit);
    // A teammate nearby may come up twice, which is harmless: setting or clearing a bit again
    // changes nothing.
    for (auto actors : {_actors.ActorsAround(player), _teams.GetTeammates(player)})
        for (Entity actor : actors)
            if (_visibility.IsVisible(player, actor))
                visible.push_back(actor);
    SetBits(player, visible, true);
}

// In place, so that the bits of all humans survive; nobody reads them before the update ends.
void SetActorsVisibilityToHumanPlayersSystem::SetBits(Entity player, std::span<const Entity> actors, bool isSeen)
{
    auto& entities = EntityManager();
    const std::int32_t bit = entities.Get<HumanPlayerId>(player).Id;
    for (Entity actor : actors)
        if (auto* seen = entities.Find<SeenByHumanPlayers>(actor))
            seen->IsSeenBy.Set(bit, isSeen);
}

}
