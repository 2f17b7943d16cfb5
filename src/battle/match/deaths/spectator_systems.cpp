/*
 * Makes spectators of fighters who are no longer alive and keeps their view on somebody worth
 * watching. One system adds and removes the Spectator component, the other moves its
 * SpectatedIdentity along _players, a list used as a ring. The component holds an identity and not
 * a place, so the place is looked up anew in each update.
 */
#include "battle/match/deaths/spectator_systems.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/world/entity_manager_extensions.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Spectation;
using Component::Identity;
using Component::Subject;
using Component::Snapshot::TagPlayer;
using Component::Stats::TagAlive;
using Component::Stats::TagDead;

void SpectatorEnsuranceSystem::OnCreate()
{
    _fallen = MakeQuery().All<TagPlayer, Identity>().None<TagAlive, Spectator>();
    _raised = MakeQuery().All<TagPlayer, Identity, TagAlive, Spectator>();
}

void SpectatorEnsuranceSystem::OnUpdate()
{
    // He begins by watching himself. While he is only knocked down he has no TagDead, so the view
    // stays on him until he dies or scrolls.
    _fallen.ForEach(
        [&](Entity fighter, Identity& identity) { PostUpdateCommands().Add(fighter, Spectator{identity.Value}); });
    _raised.ForEach([&](Entity fighter) { PostUpdateCommands().Remove<Spectator>(fighter); });
}

void SpectatorChangeSystem::OnCreate()
{
    _spectators = MakeQuery().All<Spectator, Identity>();
    _scrolling = MakeQuery().All<SpectatorScrollCommand>();
}

// The direction comes from a client, which can send any number.
static bool IsValid(ScrollDirection direction)
{
    return direction == ScrollDirection::Forward || direction == ScrollDirection::Backward;
}

void SpectatorChangeSystem::OnUpdate()
{
    ListNewPlayers();

    _spectators.ForEach([&](Entity entity, Spectator& spectator) {
        // First leaves a fighter who has died, then obeys the command from there, so one tick can
        // move the view twice.
        auto place = Actualize(entity, spectator.SpectatedIdentity);
        auto* command = EntityManager().Find<SpectatorScrollCommand>(entity);
        if (place && command && IsValid(command->Direction))
            place = Scroll(entity, *place, command->Direction);
        // With nobody to watch, the old identity stays.
        if (place)
            spectator.SpectatedIdentity = _players[*place].Id;
    });

    // Also clears commands that were invalid or came from somebody who isn't a spectator, so that
    // none takes effect later.
    _scrolling.ForEach([&](Entity entity) { PostUpdateCommands().Remove<SpectatorScrollCommand>(entity); });
}

void SpectatorChangeSystem::ListNewPlayers()
{
    auto& players = _consumersHolder.Players();
    if (players.Count() == _players.size())
        return;

    // Nothing is ever taken out of _players, and the dead in it are skipped when scrolling. A
    // fighter already dead when first seen isn't added, which keeps the counts unequal and repeats
    // this search, so known ones must be recognized by identity.
    for (auto& [id, player] : players)
        if (!EntityManager().Has<TagDead>(player.Entity) && std::ranges::count(_players, player.Id, &Subject::Id) == 0)
            _players.push_back(player);
}

std::optional<std::size_t> SpectatorChangeSystem::Actualize(Entity spectator, std::uint32_t watched)
{
    auto found = std::ranges::find(_players, watched, &Subject::Id);
    // An unknown identity searches forward from the first place, which is itself tried last.
    if (found == _players.end())
        return Scroll(spectator, 0, ScrollDirection::Forward);

    auto place = std::size_t(found - _players.begin());
    return EntityManager().Has<TagDead>(found->Entity) ? Scroll(spectator, place, ScrollDirection::Forward) : place;
}

std::optional<std::size_t> SpectatorChangeSystem::Scroll(Entity spectator, std::size_t from, ScrollDirection direction)
{
    auto count = _players.size();
    // The last step comes back to the starting place, so a lone candidate is found again. An empty
    // list skips the loop, and with it the division by zero.
    for (std::size_t steps = 1; steps <= count; ++steps)
    {
        // Adding count first keeps the unsigned subtraction from going below zero. With 4 players,
        // 2 steps back from place 1 give (1 + 4 - 2) % 4 = 3.
        auto place = (direction == ScrollDirection::Forward ? from + steps : from + count - steps) % count;
        auto fighter = _players[place].Entity;
        if (!EntityManager().Has<TagDead>(fighter) && !IsEnemies(EntityManager(), spectator, fighter))
            return place;
    }
    return {};
}

}
