/*
 * Sets members of a described type by the role that their field declares, and checks that a wrong
 * type, a shared role and an absent role are refused without changing anything.
 */
#include "battle/abilities/effects/effect_editor_field.h"
#include "engine/base/error.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Graph;

namespace
{

struct Timed
{
    float Seconds = 0;
    int First = 0, Second = 0;

    static void Describe(TypeBuilder<Timed>& type)
    {
        type.Define({
            FIELD(Seconds, .EffectEditorField = EffectEditorFieldTypes::TimeValue),
            FIELD(First, .EffectEditorField = EffectEditorFieldTypes::Target),
            FIELD(Second, .EffectEditorField = EffectEditorFieldTypes::Target),
        });
    }
};

}

TEST(EffectEditorFields, OnlyTheOneMemberOfARoleIsSet)
{
    Types().Add<Timed>();
    Types().Seal();
    Timed timed;
    auto set = [&](Value value, EffectEditorFieldTypes::Role role) {
        EffectEditorFieldAttribute::SetValue({&timed, &TypeOf<Timed>()}, value, role);
    };
    set(Value::Of(1.5f), EffectEditorFieldTypes::TimeValue);
    // An int is not converted for the float member.
    EXPECT_THROW(set(Value::Of(2), EffectEditorFieldTypes::TimeValue), ArgumentError);
    // First and Second both claim this role, so there is no single member to set.
    EXPECT_THROW(set(Value::Of(2), EffectEditorFieldTypes::Target), Error);
    // No member has this role.
    EXPECT_THROW(set(Value::Of(2), EffectEditorFieldTypes::Feedback), Error);
    EXPECT_EQ(timed.Seconds, 1.5f);
    EXPECT_EQ(timed.First, 0);
}
