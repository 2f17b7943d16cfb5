/*
 * Registers the names of the animation enums with the engine's enum builder, one Describe overload
 * per enum. Ability and Casting have the same names, so both overloads pass their builder to one
 * shared template. Weapons and Concentration have lists of their own. An enumerator added in the
 * header has to be added to its list here as well, since nothing derives one from the other.
 */
#include "battle/foundation/components/animations.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Animations
{

void Describe(Lib::Engine::EnumBuilder<Concentration>& values)
{
    // The weapon attacks are absent because Concentration has no enumerators for them, which is
    // also why DescribeAnimations would not compile for this enum.
    values.Define({
        VALUE(None),       VALUE(Default),   VALUE(Armageddon), VALUE(RegenerationPotion),
        VALUE(Antipathy),  VALUE(Whirlwind), VALUE(SniperShot), VALUE(ColdBreath),
        VALUE(FireBall),   VALUE(Boomerang), VALUE(PathOfFire), VALUE(Wrath),
        VALUE(StunStrike), VALUE(Harpoon),   VALUE(FirstBlood), VALUE(ForceFieldNode),
        VALUE(Leech),      VALUE(Bog),       VALUE(Roll),       VALUE(Camping),
        VALUE(BearTrap),   VALUE(Attack2),
    });
}

void Describe(Lib::Engine::EnumBuilder<Weapons>& values)
{
    values.Define({
        VALUE(Empty),
        VALUE(Bow),
        VALUE(GreatSword),
        VALUE(GreatAxe),
        VALUE(Dagger),
        VALUE(Spear),
        VALUE(SwordShield),
        VALUE(HammerShield),
        VALUE(Crossbows),
        VALUE(Scythe),
        VALUE(Staff),
    });
}

// Casting and executing an ability have animations of the same names.
template <class TAnimation>
static void DescribeAnimations(Lib::Engine::EnumBuilder<TAnimation>& values)
{
    // Each name is looked up in TAnimation, so an animation added here must exist in both Ability
    // and Casting. Attack2 and UnarmedAttack have equal numbers in either enum, so the number
    // alone does not tell which of the two was meant.
    values.Define({
        VALUE(None),
        VALUE(Default),
        VALUE(Armageddon),
        VALUE(RegenerationPotion),
        VALUE(Antipathy),
        VALUE(Whirlwind),
        VALUE(SniperShot),
        VALUE(ColdBreath),
        VALUE(FireBall),
        VALUE(Boomerang),
        VALUE(PathOfFire),
        VALUE(Wrath),
        VALUE(StunStrike),
        VALUE(Harpoon),
        VALUE(FirstBlood),
        VALUE(ForceFieldNode),
        VALUE(Leech),
        VALUE(Bog),
        VALUE(Roll),
        VALUE(Camping),
        VALUE(BearTrap),
        VALUE(Attack2),
        VALUE(UnarmedAttack),
        VALUE(BowAttack),
        VALUE(GreatSwordAttack),
        VALUE(GreatAxeAttack),
        VALUE(DaggerAttack),
        VALUE(SpearAttack),
        VALUE(SwordShieldAttack),
        VALUE(HammerShieldAttack),
        VALUE(CrossbowsAttack),
        VALUE(ScytheAttack),
        VALUE(StaffAttack),
    });
}

void Describe(Lib::Engine::EnumBuilder<Ability>& values) { DescribeAnimations(values); }
void Describe(Lib::Engine::EnumBuilder<Casting>& values) { DescribeAnimations(values); }

}
