#pragma once

#include "battle/foundation/model/i_visibility.h"
#include "tests/support/arena.h"

#include <string_view>

namespace Mechanic::Battle::Duels
{

// An arena with the content's monsters, on open ground where everybody sees everybody.
class MonsterYard : private Impl::Shared::IVisibility, public Arena
{
public:
    MonsterYard();

    using Arena::AddFighter;
    // of the default class
    Entity AddFighter(Vector2 place);
    // by the name of its config; awake
    Entity AddActor(std::string_view name, Vector2 place);

    void Run(int ticks = 1);

    Vector2 PlaceOf(Entity entity) const;
    void Put(Entity entity, Vector2 place);
    // as a hit would, without damage
    void Provoke(Entity monster, Entity attacker);

private:
    bool IsVisible(Entity, Entity) override { return true; }
    const std::vector<Entity>* GetActorsAroundPlayer(Entity) override { return nullptr; }
};

}
