#include "battle/foundation/identity/identity_fabric.h"

#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/identity/effect_subjects.h"
#include "engine/base/error.h"

using namespace Mechanic::Battle::Impl::Shared::Component;
using Mechanic::Battle::Entity;

TEST(Identity, ShowsOwnerAndObject)
{
    EXPECT_EQ(Identity(0, 17).ToString(), "0:17");
    EXPECT_EQ(Identity(1, 1).Value, (1u << 22) + 1);
    EXPECT_EQ(Identity(0xFFFFFFFF).ToString(), "1023:4194303");
}

TEST(IdentityFabric, NeverMakesAnotherOwnersIdentity)
{
    IdentityFabric fabric(1023);
    EXPECT_EQ(fabric.AllocateIdentity().ToString(), "1023:1");
    for (int object = 2; object <= 4'194'303; ++object)
        fabric.AllocateIdentity();
    EXPECT_THROW(fabric.AllocateIdentity(), Lib::Engine::InvalidOperationError);
    EXPECT_THROW(fabric.AllocateIdentity(), Lib::Engine::InvalidOperationError);

    EXPECT_THROW(IdentityFabric(1024), Lib::Engine::OutOfRangeError);
}

TEST(EffectSubjects, AreFoundByRole)
{
    Effect::EffectComponent effect{};
    effect.Subject.Entity = {1, 1};
    effect.Aim = {2, 1};
    effect.Caster = {3, 1};
    effect.Effect = {4, 1};
    struct
    {
        const char* Role;
        int Index;
    } cases[] = {{"subject", 1}, {"target", 2}, {"caster", 3}, {"effect", 4}, {"Target", 0}, {"", 0}};
    for (auto& c : cases)
        EXPECT_EQ(TryGetSubject(effect, c.Role).Index, c.Index) << c.Role;

    EXPECT_EQ(TryGetSubject(effect, "target", {{"target", {{5, 1}, 0}}}).Index, 5);
}
