#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/subject.h"
#include "battle/match/healing/auto_heal_systems.h"
#include "config/classes/player_class_config.h"
#include "tests/battle/match/rules_test.h"

#include <string>
#include <string_view>

namespace Mechanic::Battle::Staged::Testing
{

using namespace Events::Impl::Server;
using namespace Events::Payload;

using AutoHeal = RulesTest;

TEST_F(AutoHeal, WaitsForTheEndOfCombat)
{
    // A letter for each tick. It sees a hit, an ability that interrupts, or a harmless one; or he is knocked down.
    // The wait is 16 ticks, and a step takes 4.
    const struct
    {
        std::string_view Happens, Heals;
    } cases[] = {
        {"..........................", "...............+...+...+.."},
        {"...h......................", "...................+...+.."},
        {"...............h..........", ".........................."}, // in the very tick in which the wait ends
        {".................a........", "...............+.........."},
        {"...q.............q........", "...............+...+...+.."},
        {"..kkk.....................", "..................+...+..."},
    };
    for (auto& c : cases)
    {
        Begin(2, 2);
        auto fighter = AddFighter(0);
        AddFighter(1, Middle + 20.0f);
        auto& config = *Entities().Get<Component::Inventory::PlayerClassComponent>(fighter).Config();
        config.TimeToActivate = 1;
        config.HealRate = 4;
        config.HealPercent = 2;
        Run(2);
        Entities().Add(fighter, *System::AutoHealDelayOf(Entities(), fighter));
        HealthOf(fighter) = 100;

        Component::Subject subject{fighter, IdOf(fighter)};
        std::string heals;
        for (std::size_t tick = 0; tick < c.Happens.size(); ++tick)
        {
            // events are seen a tick later
            char next = tick + 1 < c.Happens.size() ? c.Happens[tick + 1] : '.';
            if (next == 'h')
                EventComponentSystem::CreateEvent(Entities(), DamageEvent{Entity::Null, subject.Id, subject},
                                                  EventClientImportance::NotImportant);
            if (next == 'a' || next == 'q')
                EventComponentSystem::CreateEvent(Entities(),
                                                  AbilityExecutionEvent{subject.Id, {}, subject, next == 'a', {}},
                                                  EventClientImportance::NotImportant);
            Entities().Remove<TagKnockedDown>(fighter);
            if (c.Happens[tick] == 'k')
                Entities().Add<TagKnockedDown>(fighter);

            auto before = HealthOf(fighter);
            Run();
            auto gain = HealthOf(fighter) - before;
            heals += gain == 0 ? '.' : gain == Entities().Get<HealthMax>(fighter).Value * 2 / 100 ? '+' : '?';
        }
        EXPECT_EQ(heals, c.Heals) << c.Happens;
    }
}

}
