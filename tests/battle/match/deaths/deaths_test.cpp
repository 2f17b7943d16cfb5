/*
 * Checks falling, raising, dying and the final places, mostly through short scripts played on a
 * staged match. A script names the fighters by their index in one shared list, and what came of it
 * is read back as text from the participants' results and reports. The list must be filled in the
 * order the scripts count in, which the setup method does for a whole field and one test does by
 * hand. Time passes only in the waiting steps, so actions written between two waits have no tick
 * between them.
 */
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/battle_rules/team_config.h"
#include "config/battle_rules/teammate_knock_down_config.h"
#include "config/items/item_slot.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/player_loot_drop_table.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/ecs/world.h"
#include "net/battle/protocol/events/notification_events.h"
#include "tests/battle/match/rules_test.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Staged::Testing
{

using namespace Component::Spectation;

class Deaths : public RulesTest
{
protected:
    // So many humans, far from each other. None has anything to drop.
    void Field(int count, int squadCapacity)
    {
        // Emptied before the match begins, because dropped items would turn up in the reports that
        // the tests compare as text.
        auto& drops = *Game().PlayerConfig.PlayerLootDropTable;
        drops.DropGroups.clear();
        drops.AdditionalLoot = {};

        Begin(count, squadCapacity);
        Fighters.clear();
        for (int i = 0; i < count; ++i)
        {
            Fighters.push_back(AddFighter(i, PlaceOf(i)));
            Items(Fighters.back())
                .Replace(Game().Items->GetDefaultMetaConfig(Configs::ItemSlot::Weapon), 1, nullptr, nullptr);
        }
        Run(2);
    }

    // A line with steps of 10: number 0 stands at -30 from the middle, 3 on it and 5 at +20.
    static Vector2 PlaceOf(int number) { return Middle + Vector2(number * 10 - 30, 0); }
    Component::Inventory::EquippedItems& Items(Entity fighter)
    {
        return Entities().Get<Component::Inventory::EquippedItems>(fighter);
    }
    int NumberOf(Entity fighter) { return int(std::ranges::find(Fighters, fighter) - Fighters.begin()); }

    // Steps, between blanks. "1x0": 1 strikes 0 down. "1>0": 1 goes to 0, "1<" home, and "1~" into the zone.
    // "1!": he is to die at once. "." is a tick; ":" lasts longer than a raise and than a death's delay.
    void Play(std::string_view script)
    {
        for (auto step : Lib::Engine::Split(script, ' '))
        {
            // Only these two let time pass. "0x1 1x0" therefore strikes both ways before a tick
            // runs, while "0x1 : 1x0" has the first death in between.
            if (step == "." || step == ":")
            {
                Run(step == "." ? 1 : TicksOf(5.5));
                continue;
            }
            // One digit per fighter, so a script reaches ten at most; at() throws for one who
            // isn't there. Going to another means a jump to where he stands at this moment: he
            // isn't followed if he moves later.
            auto who = Fighters.at(std::size_t(step[0] - '0'));
            if (step[1] == 'x')
                Strike(Fighters.at(std::size_t(step[2] - '0')), who);
            else if (step[1] == '>')
                Put(who, Entities().Get<TransformComponent>(Fighters.at(std::size_t(step[2] - '0'))).Position + 1.0f);
            else if (step[1] == '!')
                Entities().Add<TagInstantDeath>(who);
            else
                Put(who, step[1] == '<' ? PlaceOf(NumberOf(who)) : Middle + 200.0f);
        }
    }

    // "2:3": fighter 2 has place 3; in the order of the reports
    std::string Places()
    {
        std::string places;
        for (auto& result : World().Participants.Results())
            places += Format("{0}{1}:{2}", places.empty() ? "" : " ", NumberOf(result.Fighter.Entity), result.Place);
        return places;
    }

    std::vector<Entity> Fighters;
};

TEST_F(Deaths, GivePlacesToTeams)
{
    // Worked through for "0x1 : 2x0 :" with three teams of one: 1 dies first and gets place 3, 0
    // follows with place 2, and 2 is left as the winner with place 1, reported last. Teams of two
    // share a place, and an empty text means that nobody has been placed yet.
    const struct
    {
        int Fighters, SquadCapacity;
        const char* Script;
        const char* Places;
        Lines Reports;
    } cases[] = {
        {3, 1, "0x1 . . .", "", {"1 dies by 0"}}, // not before the delay
        {3, 1, "0x1 : 2x0 :", "1:3 0:2 2:1", {"1 dies by 0", "0 dies by 2"}},
        {2, 1, "0x1 1x0 :", "0:2 1:1", {"0 dies by 1", "1 dies by 0"}}, // somebody wins, even so
        {2, 1, "0x1 : 1x0 :", "1:2 0:1", {"1 dies by 0"}},              // winners don't die

        {4, 2, "2x0 : :", "", {"0 falls by 2"}},
        {4, 2, "2x0 . 1>0 :", "", {"0 falls by 2", "1 raises 0"}},
        {4, 2, "2x0 . 1>0 . . . 1< :", "", {"0 falls by 2", "1 leaves 0"}},
        {4, 2, "2x0 . 3>0 :", "", {"0 falls by 2"}},
        {4, 2, "0! . 1>0 : :", "", {"0 falls by nobody", "1 raises 0"}},
        {4, 2, "0~ 0! .", "", {"0 falls by death_zone"}},
        // with the last who stands all die, and he has raised nobody in that tick
        {4, 2, "1>0 . 2x0 3x1 :", "0:2 1:2 2:1 3:1", {"0 falls by 2", "1 falls by 3", "0 dies by 2", "1 dies by 3"}},
        // in the zone only a raise keeps him
        {4, 2, "0~ 2x0 :", "", {"0 falls by 2", "0 dies by 2"}},
        {4, 2, "0~ 1>0 . 2x0 :", "", {"0 falls by 2", "1 raises 0"}},
        // the dead win with their team
        {4,
         2,
         "0~ 2x0 : 1x2 1x3 :",
         "2:2 3:2 0:1 1:1",
         {"0 falls by 2", "0 dies by 2", "2 falls by 1", "3 falls by 1", "2 dies by 1", "3 dies by 1"}},
    };
    for (auto& c : cases)
    {
        Field(c.Fighters, c.SquadCapacity);
        Play(c.Script);
        EXPECT_EQ(Places(), c.Places) << c.Script;
        EXPECT_EQ(Reports(), c.Reports) << c.Script;
    }
}

TEST_F(Deaths, CountNewcomersAndSkipWinnersWhoNeverCame)
{
    Begin(2, 2);
    // Index and slot part here: slot 1 never comes, and the fighter of slot 2 has index 1 in the
    // script. The one who stayed away must not appear beside the winner.
    Fighters = {AddFighter(0)};
    Run(5);
    Fighters.push_back(AddFighter(2, PlaceOf(0)));
    Play(". 0x1 :");
    EXPECT_EQ(Places(), "1:2 0:1");
}

TEST_F(Deaths, CreditTheOwnerOfASummon)
{
    Field(3, 1);
    std::vector<std::uint32_t> named;
    World().Participants.OnNotice = [&](Entity, auto& notice) {
        // The cast is to a reference, so any other kind of notice throws.
        auto& kill = dynamic_cast<const Api::Protocol::Message::Events::KillEvent&>(notice);
        named.insert(named.end(), {kill.KillerIdentity, kill.VictimIdentity});
    };
    auto summon = AddActor("Pillar");
    Entities().Add(summon, Component::Spawn::KillsOwner{Fighters[0]});

    Strike(Fighters[1], summon);
    // A chest is no player: its end must add neither to the kills nor to the notices.
    Strike(AddActor("Chest", Middle + 20.0f), Fighters[0]);
    Play(":");
    EXPECT_EQ(named, (std::vector{IdOf(Fighters[0]), IdOf(Fighters[1])}));
    EXPECT_EQ(Entities().Get<PlayerKills>(Fighters[0]).Value, 1);
    EXPECT_EQ(World().Participants.Results().at(0).Killer.Entity, Fighters[0]);
}

TEST_F(Deaths, CostTheFallenRingAndWeaponButNoClothes)
{
    Field(4, 2);
    auto fighter = Fighters[0];
    auto attack = Entities().Get<Attack>(fighter).Value;
    for (auto* item : {"Rings/RubyRing", "Weapons/GreatSword", "Items/LeatherBoots"})
        Items(fighter).Replace(&ConfigAt<Configs::AWearableItemConfig>(item), 1, nullptr, nullptr);
    // Without the tag the stats are worked out anew, now with the three items; the check after the
    // script relies on that.
    Entities().Remove<TagStatsAreUpdated>(fighter);
    Play(". .");
    ASSERT_GT(Entities().Get<Attack>(fighter).Value, attack);

    Play("2x0 . . 1>0");
    EXPECT_EQ(Reports(), Lines{"0 falls by 2, RubyRing, GreatSword"});
    // Back to the value measured with the default weapon in hand, before the three items were put
    // on.
    EXPECT_EQ(Entities().Get<Attack>(fighter).Value, attack);
    EXPECT_EQ(World().Participants.SentInventories(), std::vector{fighter});

    // the buckets must first know the raiser's place
    int ticks = RunUntil([&] { return Entities().Has<TagAlive>(fighter); });
    EXPECT_NEAR(ticks, TicksOf(Game().TeamConfig->TeammateKnockDownConfig()->RaiseTime) + 1, 1);
    EXPECT_EQ(HealthOf(fighter), Entities().Get<HealthMax>(fighter).Value / 5);
}

TEST_F(Deaths, LeaveACapturedMonsterToBeCapturedAgain)
{
    Field(4, 2);
    auto ent = AddActor("Ent", PlaceOf(0) + 1.0f);
    ASSERT_LT(RunUntil([&] { return Entities().Has<TagAlive>(ent); }), 1000);

    Strike(ent, Fighters[2]);
    Run();
    // It returns to a state between the two, neither alive nor dead and with no raise running,
    // from which it can be captured again.
    EXPECT_FALSE(Entities().Has<TagAlive>(ent));
    EXPECT_FALSE(Entities().Has<TagDead>(ent));
    EXPECT_FALSE(Entities().Has<RaiseCountdownTimer>(ent));

    // captured; then released by its death
    Run(2);
    auto reports = Reports();
    ASSERT_EQ(reports.size(), 3u);
    EXPECT_EQ(reports[0], "0 and Ent: step 0, reason 0");
    EXPECT_EQ(reports[2], "0 and Ent: step 1, reason 1");
}

TEST_F(Deaths, LetTheFallenWatchTheirTeam)
{
    const struct
    {
        const char* Script;
        int Scroll;
        int Watched; // -1: he is no spectator
    } steps[] = {
        {".", 1, -1},         {"3x0 .", 0, 0},
        {".", 1, 1},          {".", 1, 2},
        {".", 1, 0},                       // past the enemies
        {".", -1, 2},         {".", 2, 2}, // no direction
        {"1>0 :", 0, -1},     {"1< 0~ 3x0 . .", 0, 1},
        {"1~ 3x1 . .", 0, 2}, {".", 1, 2},
    };
    Field(6, 3);
    // Each step goes on from the one before. Fighters 0 to 2 are one team, so scrolling on from 2
    // passes over 3 to 5 and comes round to 0; once 0 and 1 have died, only 2 is left to watch.
    for (auto& step : steps)
    {
        // Given before the script, so that its first tick finds the command.
        if (step.Scroll != 0)
            Entities().Add(Fighters[0], SpectatorScrollCommand{ScrollDirection(step.Scroll)});
        Play(step.Script);

        auto* spectator = Entities().Find<Spectator>(Fighters[0]);
        EXPECT_EQ(spectator ? spectator->SpectatedIdentity : 0,
                  step.Watched < 0 ? 0 : IdOf(Fighters[std::size_t(step.Watched)]))
            << &step - steps;
    }
}

}
