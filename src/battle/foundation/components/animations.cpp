#include "battle/foundation/components/animations.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Animations
{

void Describe(Lib::Engine::EnumBuilder<Concentration>& values)
{
    values.Define({
        VALUE(None),       VALUE(Default),   VALUE(Armageddon), VALUE(RegenerationPotion),
        VALUE(Antipathy),  VALUE(Whirlwind), VALUE(SniperShot), VALUE(ColdBreath),
        VALUE(FireBall),   VALUE(Boomerang), VALUE(PathOfFire), VALUE(Wrath),
        VALUE(StunStrike), VALUE(Harpoon),   VALUE(FirstBlood), VALUE(ForceFieldNode),
        VALUE(Leech),      VALUE(Bog),       VALUE(Roll),       VALUE(Camping),
        VALUE(BearTrap),   VALUE(Attack2),
    });
}

}
