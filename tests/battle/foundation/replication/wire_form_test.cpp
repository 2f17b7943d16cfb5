#include "battle/foundation/replication/wire_form.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/replication/test_components.h"

#include <gtest/gtest.h>

#include <set>

using namespace Lib::Engine::ECS::Serialization;
using namespace Lib::Engine::Streams;

// The build's tag has it: peers of unequal forms don't meet.
TEST(WireForm, ChangesWithWhatTravels)
{
    Mechanic::Battle::RegisterBattleComponents();
    auto component = ReplicatedType::Of<Mechanic::Battle::Impl::Shared::Component::TestComponent1>();
    std::set forms{WireFormOf({&component, 1})};
    auto isNew = [&](void (*serialize)(void* component, INetworkStream& stream)) {
        component.Serialize = serialize;
        return forms.insert(WireFormOf({&component, 1})).second;
    };
    EXPECT_FALSE(isNew([](void* value, auto& to) { to.Process(*static_cast<float*>(value), CastType::Short, 10); }));
    EXPECT_TRUE(isNew([](void* value, auto& to) { to.Process(*static_cast<float*>(value), CastType::Int, 10); }));
    EXPECT_TRUE(isNew([](void* value, auto& to) { to.Process(*static_cast<float*>(value), CastType::Short, 100); }));
    EXPECT_TRUE(isNew([](void* value, auto& to) { to.Process(*static_cast<float*>(value)); }));
    EXPECT_TRUE(isNew([](void* value, auto& to) { to.Process(*static_cast<std::int32_t*>(value)); }));
}
