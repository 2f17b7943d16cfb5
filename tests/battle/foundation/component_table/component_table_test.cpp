#include "battle/foundation/component_table/component_table.h"

#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/replicated_types.h"
#include "battle/foundation/replication/test_components.h"
#include "engine/base/error.h"

using namespace Lib::Engine::ECS::Serialization;
using namespace Mechanic::Battle;

// Peers and recorded packets rely on these numbers.
TEST(ComponentTable, KeepsIdsOnTheWire)
{
    auto types = ReplicatedBattleTypes().All();
    ASSERT_EQ(types.size(), 94u);
    struct
    {
        int Id;
        const char* Name;
    } expected[] = {{0, "AbilityCooldownChangedEvent"},
                    {8, "AttackedByPlayerOrBoss"},
                    {42, "Identity"},
                    {84, "TeamId"},
                    {89, "TransformComponent"},
                    {90, "VFxForDurationEvent"},
                    {91, "VfxRopeComponent"},
                    {93, "VisualDirectionLock"}};
    for (auto& e : expected)
    {
        EXPECT_EQ(types[e.Id].Name, e.Name);
        EXPECT_EQ(ReplicatedBattleTypes().IdOf(types[e.Id].Type), e.Id);
    }
}

TEST(ComponentTable, RefusesAnotherListOfNames)
{
    RegisterBattleComponents();
    using namespace Impl::Shared::Component;
    std::vector<ReplicatedType> types = {ReplicatedType::Of<Teams::TeamId>(), ReplicatedType::Of<TestComponent1>()};

    struct
    {
        std::vector<std::string_view> Written;
        const char* Named;
    } cases[] = {
        {{"TeamId", "TestComponent1"}, nullptr},
        {{"TeamId"}, "TestComponent1"},
        {{"TeamId", "TestComponent1", "Health"}, "Health"},
        {{"TeamId", "TestComponent1", "TeamId"}, "TeamId"},
    };
    for (auto& c : cases)
    {
        std::string error;
        try
        {
            ReplicatedTypes(types, c.Written);
        }
        catch (const Lib::Engine::InvalidOperationError& thrown)
        {
            error = thrown.what();
        }
        EXPECT_EQ(error.empty(), c.Named == nullptr) << error;
        if (c.Named)
            EXPECT_NE(error.find(c.Named), std::string::npos) << error;
    }
}
