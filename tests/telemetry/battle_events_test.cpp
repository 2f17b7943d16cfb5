/*
 * Calls the operations of BattleStatisticsEmitterFacade one after another and compares the events
 * that reach the sink, written as text, with the expected names and members. One facade and one
 * sink serve the whole test, and each check empties the sink, so it sees what was emitted since
 * the check before. Order matters around start and finish, because the simulation intervals
 * recorded between them make up the performance event.
 */
#include "battle/abilities/effects/effect_config.h"
#include "config/abilities/ability_config.h"
#include "config/app_settings/build_tag.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "telemetry/server/battle_statistics_emitter_facade.h"
#include "tests/support/program_test.h"
#include "tests/telemetry/recorded_events.h"

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Server;
using namespace Mechanic::Battle::Impl::Shared::Configs;
using App::Statistics::Server::BattleStatisticsEmitterFacade;

namespace
{

using BattleEvents = ProgramTest;

TEST_F(BattleEvents, EachOperationSendsItsMembers)
{
    // Must come before the lookup of LeatherCap, which is found in the game's content.
    LoadGameContent();
    SetCommandLine({"--serverRegion", "west"});
    const auto sink = std::make_shared<RecordedEvents>();
    BattleStatisticsEmitterFacade battle(sink, "b1");

    const ActorInfo ann{"p1", "player", true, "a,b"}, bot{"bot_17", "bot", false, "c"};
    const auto id = Guid::Parse("00000000-0000-4000-8000-000000000001");
    const auto cap = IBattleStatisticsEmitter::LootId::GetId(
        Preload::Resources().FindAtPath<IItemConfig>("Config/Items/LeatherCap")->LootConfig());
    // The second id is left empty, to show that it is written as null in the list:
    // "LeatherCap,null".
    const IBattleStatisticsEmitter::LootId loot[] = {cap, {}};
    AbilityConfig ability;
    ability.SetName("Slam");
    EffectConfig effect;
    effect.SetName("Burn");
    // Leaves out battle_id and region, which open each event. The first check below takes 0 and so
    // shows them once.
    auto sent = [&] { return sink->Take(2); };

    // clang-format off
    battle.BattleFinished(false);
    // No interval has been recorded yet, so the finish comes without a performance event.
    EXPECT_EQ(sink->Take(0), R"(server__battle_finish{"battle_id":"b1","region":"west","reason":"NoHumansLeft"})");

    // Recorded before the start and dropped by it. If it stayed, the count below would be 101 and
    // the average about 57.9.
    battle.RecordSimulationInterval(900);
    battle.BattleStarted(29, 1, 160.5f, std::vector<std::string>{"x", "y"});
    EXPECT_EQ(sent(), R"(server__battle_start{"bot_count":29,"player_count":1,"build_tag":")" + App::Settings::BuildTag::GetTag() + R"(","experiment":"x,y","battle_level ":160.5})");
    for (int i = 0; i < 100; ++i)
        battle.RecordSimulationInterval(static_cast<float>(i));
    // The values 0 to 99 add up to 4950, hence the average 49.5. The performance event goes out
    // before the finish, and Take joins the two with a space.
    battle.BattleFinished(true);
    EXPECT_EQ(sent(), R"(server__battle_perf_stats{"sim_num":100,"sim_avg":49.5,"sim_median":50,"sim_perc75":75,"sim_perc95":95,"sim_perc99":99} server__battle_finish{"reason":"HumanWinner"})");

    battle.PlayerDeployed(id, {1, 2}, true, "f");
    EXPECT_EQ(sent(), R"(server__player_deploy{"profile_id":"00000000-0000-4000-8000-000000000001","flags":"f","is_dev":1,"x":1,"y":2})");
    battle.PlayerStatistics(id, 9, 7, true, "f");
    EXPECT_EQ(sent(), R"(server__player_statistics{"profile_id":"00000000-0000-4000-8000-000000000001","flags":"f","is_dev":1,"attack_request_count":9,"attack_count":7,"avg_speed":0})");
    battle.ActorDied({1, 2}, ann, loot, bot, &effect, true, "bushes");
    EXPECT_EQ(sent(), R"(server__actor_death{"actor_type":"player","actor_id":"p1","killer_type":"bot","killer_id":"bot_17","actor_is_dev":1,"killer_is_dev":0,"loot_drop":"LeatherCap,null","effect":"Burn","x":1,"y":2,"invisibility_zone":1,"invisibility_zone_type":"bushes","flags":"a,b","killer_flags":"c"})");
    // Empty loot gives an empty string, while a null effect gives the text "null".
    battle.ActorKnockedDown({1, 2}, bot, {}, ann, nullptr, false, "");
    EXPECT_EQ(sent(), R"(server__actor_fall{"actor_type":"bot","actor_id":"bot_17","killer_type":"player","killer_id":"p1","actor_is_dev":0,"killer_is_dev":1,"loot_drop":"","effect":"null","x":1,"y":2,"invisibility_zone":0,"invisibility_zone_type":""})");
    battle.RaiseAttemptFinished({1, 2}, bot, ann, true, 3);
    EXPECT_EQ(sent(), R"(server__actor_resurrection{"actor_type":"bot","actor_id":"bot_17","resurrector_type":"player","resurrector_id":"p1","actor_is_dev":0,"resurrector_is_dev":1,"x":1,"y":2,"success":1,"duration":3})");
    battle.LootCollected(ann, cap, true, bot);
    EXPECT_EQ(sent(), R"(server__loot_collect{"actor_type":"player","actor_id":"p1","flags":"a,b","is_dev":1,"loot":"LeatherCap","autolooted":1,"loot_source_type":"bot","loot_source_id":"bot_17"})");
    // Slots count from 0 here and from 1 in the event, so 0 becomes slot1. The -1 in the next call
    // gives an empty slot_id.
    battle.AbilityExecuted(ann, ability, true, 0, bot, 50, 0.25f, "card");
    EXPECT_EQ(sent(), R"(server__ability_execute{"actor_type":"player","actor_id":"p1","flags":"a,b","actor_is_dev":1,"ability":"Slam","ability_source_id":"card","slot_id":"slot1","is_manual_aim":1,"main_target_type":"bot","main_target_id":"bot_17","main_target_flags":"c","target_is_dev":0,"target_abs_health":50,"target_rel_health":0.25,"target_was_invisible":0})");
    battle.AbilityExecuted(ann, ability, true, -1, bot, -1, -1, "");
    EXPECT_TRUE(sent().contains(R"("slot_id":"",)"));
    battle.ActorInvisibilityEnded(ann, 4, "building", "used_ability");
    EXPECT_EQ(sent(), R"(server__actor_invisibility_ended{"actor_id":"p1","actor_type":"player","actor_is_dev":1,"flags":"a,b","duration":4,"type":"building","reason_end":"used_ability"})");
    // The target comes before the source in the arguments. The enumerators have names of their own
    // in the event: fail_capture and source_left.
    battle.ActorCaptureChanged(CaptureSubType::FailedCapture, CaptureReason::SourceLeftHoldRadius, {1, 2}, 3, bot, ann);
    EXPECT_EQ(sent(), R"(server__actor_capture{"event":"fail_capture","reason":"source_left","x":1,"y":2,"duration":3,"target_type":"bot","target_id":"bot_17","source_type":"player","source_id":"p1","source_flags":"a,b","source_is_dev":1})");
    battle.BotGeneratedEvent("Easy", 1, 2);
    EXPECT_EQ(sent(), R"(server__bot_generator_selected{"generator_id":"Easy","target_honor":1,"mean_honor":2})");
    // clang-format on
}

}
