#include "battle/foundation/components/life_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/run_order.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/random.h"
#include "engine/base/type_name.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"
#include "net/battle/transport/peer_log.h"
#include "net/battle/transport/router.h"
#include "server/managers/tutorial_server_environment.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "server/world/battle_world.h"
#include "tests/support/headless/forged_calls.h"
#include "tests/support/headless/local_server.h"
#include "tests/support/program_test.h"
#include "tests/support/small_graph.h"
#include "tests/support/ticked_wall_clock.h"

#include <numeric>

namespace Mechanic::Battle::Impl::Server
{

using namespace Lib::Engine;
using namespace Api::Protocol::Message::Calls;
using namespace Api::Protocol::Message::Events;
using namespace Api::Protocol::Message::HttpCalls;
using namespace Shared::Component;

// A server on an empty square of ground with three starts.
class BattleServer : public ProgramTest
{
protected:
    BattleServer()
    {
        SetStartupHooks(StartupStage::AfterFirstScene, {});
        LoadGameContent();
        Random::Reseed(1);
        OpenMap("Scenes/BattleMap");
        Restart({"--botsAmount", "0"});
    }

    static void OpenMap(const std::string& address)
    {
        ActivateSceneNow(MakeScene(address, SceneMode::Single));
        for (float x : {590, 600, 610})
        {
            auto& start = MakeNode("Start");
            start.GetTransform().SetPosition({x, 0, 600});
            start.AddComponent<Shared::PlayerStartPositionBehaviour>()->Set(PlayerStartPositionType(), 2, "Start");
        }
    }

    ~BattleServer() override
    {
        Server.reset();
        EXPECT_EQ(Errors(), ExpectedErrors);
    }

    void Restart(std::vector<std::string> commandLine)
    {
        Server.reset();
        SetCommandLine(std::move(commandLine));
        Server.emplace(&Staging).OnMetaRequest = [this](auto& request) {
            if (auto* player = dynamic_cast<const BattlePlayerFinishRequest*>(&request))
                _reports += Format("place {0}, ", player->Place);
            else if (auto* finish = dynamic_cast<const BattleFinishRequest*>(&request))
                _reports += Format("finish {0}, ", finish->Reason);
            else if (dynamic_cast<const BattleStartRequest*>(&request))
                _reports += "start, ";
        };
        _reports.clear();
    }

    BattleWorld& Battle() { return *Server->Manager().CurrentBattle(); }
    Entity FighterOf(const Guid& player) { return Battle().GetPlayerSubject(player).Entity; }

    void Assign(std::vector<Guid> players, int squad = 1)
    {
        Server->Fleet.NextBattle = Server->Fleet.MakeBattle(players, squad);
    }

    void WaitForBattle(bool isThere = true)
    {
        Server->TickUntil([&] { return (Server->Manager().CurrentBattle() != nullptr) == isThere; });
    }

    void Wait(double seconds)
    {
        Server->TickUntil([end = Clock::Now() + seconds] { return Clock::Now() >= end; });
    }

    void AskForState(const Guid& player) { Server->Call(player, std::make_shared<BattleInvalidateCall>()); }
    void Confirm(const Guid& player) { Server->Call(player, std::make_shared<BattleConfirmPositionCall>()); }

    // with all of them in it
    void BeginBattle(std::vector<Guid> players, int squad = 1)
    {
        Assign(players, squad);
        WaitForBattle();
        for (auto& player : players)
            Confirm(player);
        Wait(0.5);
        for (auto& player : players)
            Heard(player);
    }

    void StrikeDown(std::vector<Guid> players)
    {
        for (auto& player : players)
            Server->StrikeDown(player);
        Wait(Shared::Configs::GameConfigProvider::Instance().GetGameConfig().DeathDelay + 1);
    }

    // Since the last time, without what the ticks and the fights bring.
    std::string Heard(const Guid& player)
    {
        std::string heard;
        for (auto& event : Server->InboxOf(player).Take())
            if (auto name = Describe(*event); !name.empty() && !heard.ends_with(name + ", "))
                heard += name + ", ";
        return heard.substr(0, heard.size() - 2);
    }

    std::string Reported() { return std::exchange(_reports, ""); }

    std::vector<std::string> Errors() const
    {
        auto lines = Log.Lines();
        std::erase_if(lines, [](auto& line) { return line.starts_with("Log: ") || line.starts_with("Warning: "); });
        return lines;
    }

    const Guid Ann = Guid::New(), Ben = Guid::New(), Cid = Guid::New(), Dan = Guid::New();
    const Pathfinding::BakedGraphProvider Ground{
        Tests::SmallGraph({1280, 1280}, [](int x, int y) { return std::min(x, y) > 1120 && std::max(x, y) < 1279; })};
    BattleStaging Staging{.Ground = &Ground};
    std::optional<Headless::LocalServer> Server;
    std::vector<std::string> ExpectedErrors;

    static std::string Describe(const IBaseEvent& event)
    {
        if (auto* state = dynamic_cast<const BattleStateEvent*>(&event))
            return Format("{0}", state->State);
        if (auto* owner = dynamic_cast<const IdentityFabricInitEvent*>(&event))
            return Format("owner {0}", owner->OwnerId);
        if (auto* result = dynamic_cast<const BattleResultEvent*>(&event))
        {
            auto& data = result->PlayerFinishData;
            return Format("place {0} {1} for {2}", int(data.Place), data.Outcome,
                          data.Reward ? data.Reward->LootPoints : -1);
        }
        static const std::map<std::string, std::string> names{{"BattleDeploySettingsEvent", "starts"},
                                                              {"BattlePlayerInfoMappingEvent", "names"},
                                                              {"BattleInventoryEvent", "inventory"},
                                                              {"BattleSettingsEvent", "settings"}};
        auto name = names.find(std::string(ShortTypeName(typeid(event))));
        return name == names.end() ? "" : name->second;
    }

private:
    TickedWallClock _clock;
    std::string _reports;
};

TEST_F(BattleServer, LeadsAPlayerFromAdmissionToRewardAndIntoTheNextBattle)
{
    AskForState(Ann);
    EXPECT_EQ(Heard(Ann), "None");

    Assign({Ann, Ben});
    WaitForBattle();
    EXPECT_EQ(Heard(Ann), "starts, Deployment, names, owner 1");

    Server->Call(Ann, std::make_shared<BattleSettingsCall>());
    Server->Call(Ann, std::make_shared<BattleSelectPositionCall>(2));
    Server->Call(Ann, std::make_shared<BattleSelectPositionCall>(3));
    ExpectedErrors = {Format("Error: [Start Position 3 does not exist for player {0}.]", Ann)};
    Confirm(Ann);
    Wait(0.5);
    EXPECT_EQ(Heard(Ann), "settings, inventory, Active");
    EXPECT_NEAR(Battle().Entities().Get<Space::TransformComponent>(FighterOf(Ann)).Position.x, 610, 3);

    // Ben never comes, and is deployed all the same
    EXPECT_FALSE(Battle().IsPlayerDeployed(Ben));
    Wait(Battle().TimeLeftUntilAutoDeploy() + 0.5);
    Server->StrikeDown(Ben);
    WaitForBattle(false);
    EXPECT_EQ(Heard(Ann), "place 1 Won for 25");

    Assign({Ann});
    WaitForBattle();
    EXPECT_EQ(Heard(Ann), "starts, Deployment, names, owner 1");
    Wait(Battle().TimeLeftUntilAutoDeploy() + 0.5);
    EXPECT_TRUE(Heard(Ann).starts_with("inventory, Active"));
    EXPECT_TRUE(Reported().starts_with("start, place 2, place 1, finish Normal, start"));
}

TEST_F(BattleServer, TellsWhoComesBackTheWholeState)
{
    const Guid eve = Guid::New(), fay = Guid::New();
    BeginBattle({Ann, Ben, Cid, Dan, eve, fay}, 2);
    const auto fighter = Battle().GetPlayerSubject(Ann).Id;

    const struct
    {
        const char* State;
        std::vector<Guid> Fallen;
        const char* Heard;
    } cases[] = {
        {"in the astral world", {}, "starts, Active, names, owner 7, inventory"},
        {"knocked down", {Ann}, "starts, Active, names, owner 9, inventory"},
        {"finished", {Ben}, "starts, Active, names, owner 11, inventory, place 3 KilledByDeathZone for 25"},
    };
    for (auto& c : cases)
    {
        StrikeDown(c.Fallen);
        Heard(Ann);
        AskForState(Ann);
        EXPECT_EQ(Heard(Ann), c.Heard) << c.State;

        // with a client that knows nothing of the snapshots before
        auto& player = Server->Join(Ann);
        Wait(0.5);
        EXPECT_EQ(player.View().OwnIdentity, fighter) << c.State;
        EXPECT_EQ(player.DecodingFailures(), 0) << c.State;
        Server->Leave(Ann);
    }
}

TEST_F(BattleServer, BindsNoStranger)
{
    for (bool authorizes : {true, false})
    {
        Restart({"--botsAmount", "2", authorizes ? "" : "-disableAuthorization"});
        Confirm(Cid);
        EXPECT_EQ(Heard(Cid), authorizes ? "" : "Deployment");

        BeginBattle({Ann}, 3);
        Server->TickUntil([&] { return Battle().Players().Count() > 1; });
        const Guid bot = Battle().Players().EntryAt(1).Key;
        for (auto& stranger : {Cid, Dan, bot})
        {
            Confirm(stranger);
            AskForState(stranger);
            Wait(0.2);
            EXPECT_EQ(Server->InboxOf(stranger).Events.size(), 1u);
            EXPECT_EQ(Heard(stranger), "None");
        }
    }
}

TEST_F(BattleServer, AnswersTwiceInAFrameAndNotForABattleThatHasEnded)
{
    BeginBattle({Ann});
    for (bool ends : {false, true})
    {
        for (int i = 0; i < 5; ++i)
            Server->Call(Ann, std::make_shared<BattleSettingsCall>());
        if (ends)
            Battle().Dispose();
        Server->Tick();
        const auto events = Server->InboxOf(Ann).Take();
        EXPECT_EQ(std::ranges::count_if(events, [](auto& event) { return Describe(*event) == "settings"; }),
                  ends ? 1 : 2);
    }
}

TEST_F(BattleServer, EndsABattleOnlyWhenAllHaveTheirReward)
{
    BeginBattle({Ann, Ben, Cid});
    Server->IsMetaServerAway = true;
    StrikeDown({Cid}); // the wait for his reward ends first
    StrikeDown({Ben});
    WaitForBattle(false);
    EXPECT_EQ(Heard(Ann), "place 1 Won for 0");
}

TEST_F(BattleServer, EndsTheBattleOfAWinnerWhoDies)
{
    BeginBattle({Ann, Ben});
    Server->IsMetaServerAway = true;
    StrikeDown({Ben});
    Server->Manager().MarkPlayerAsDying(Battle().GetPlayerSubject(Ann));
    EXPECT_EQ(Heard(Ann), "");

    WaitForBattle(false);
    EXPECT_EQ(Heard(Ann), "place 1 Won for 0");
    Server->IsMetaServerAway = false;
    Wait(1);
    EXPECT_EQ(Reported(), "start, place 2, place 1, finish Normal, ");
}

TEST_F(BattleServer, CountsPlacesForTheBattlePass)
{
    struct
    {
        int Squad;
        const char* OfWinner;
    } cases[] = {
        {1, "achieved_top_3 achieved_top_5 achieved_top_7 solo_mode_victories "},
        {2, "achieved_top_3 achieved_top_5 achieved_top_7 "}, // the meta server counts squads' victories
    };
    for (auto& c : cases)
    {
        Restart({"--botsAmount", "0"});
        std::map<int, std::string> eventsOfPlace;
        Server->OnMetaRequest = [&](auto& request) {
            if (auto* finish = dynamic_cast<const BattlePlayerFinishRequest*>(&request))
            {
                std::set<std::string> kinds;
                for (auto& event : finish->Events)
                    kinds.insert(event.Value == 1 ? event.Event : "more than once");
                eventsOfPlace[finish->Place] = std::accumulate(kinds.begin(), kinds.end(), std::string(),
                                                               [](auto all, auto& kind) { return all + kind + " "; });
            }
        };
        BeginBattle({Ann, Ben, Cid, Dan}, c.Squad);
        for (auto& player : {Dan, Cid, Ben})
            if (c.Squad == 1 || player != Ben)
                StrikeDown({player});
        WaitForBattle(false);
        EXPECT_EQ(eventsOfPlace[1], c.OfWinner);
        if (c.Squad == 1)
            EXPECT_EQ(eventsOfPlace[4], "achieved_top_5 achieved_top_7 ");
    }
}

TEST_F(BattleServer, FillsTeamsWithBots)
{
    struct
    {
        int Humans, Squad, Bots;
        const char* Teams;
    } cases[] = {
        {2, 1, 2, "H H b b "},
        {1, 3, 5, "Hbb bbb "},
        {3, 2, 4, "HH Hb bb b "},
    };
    for (auto& c : cases)
    {
        Restart({"--botsAmount", std::to_string(c.Bots)});
        std::vector humans{Ann, Ben, Cid};
        humans.resize(std::size_t(c.Humans));
        BeginBattle(humans, c.Squad);
        Server->TickUntil([&] { return int(Battle().Players().Count()) == c.Humans + c.Bots; });

        std::map<std::int32_t, std::string> teams;
        for (auto& [id, fighter] : Battle().Players())
            teams[Battle().TeamIdProvider().GetTeamId(id)] += std::ranges::count(humans, id) ? 'H' : 'b';
        std::string all;
        for (auto& [id, members] : teams)
            all += members + " ";
        EXPECT_EQ(all, c.Teams);
    }
}

// A system without a place in the order would run wherever its constraints happen to put it.
TEST_F(BattleServer, RunsItsSystemsInTheWrittenOrder)
{
    const auto written = Shared::BattleRunOrder();
    std::function<void(const ECS::SystemGroup&)> check = [&](const ECS::SystemGroup& group) {
        auto last = written.begin();
        for (auto* member : group.Members())
        {
            if (group.Members().size() > 1)
            {
                last = std::ranges::find(last, written.end(), member->Type());
                ASSERT_NE(last, written.end()) << member->Type().Name() << " in " << group.Type().Name();
            }
            if (auto* inner = dynamic_cast<const ECS::SystemGroup*>(member))
                check(*inner);
        }
    };
    for (int squad : {1, 3})
    {
        Restart({"--botsAmount", "0"});
        BeginBattle({Ann}, squad);
        check(*Battle().World().FindSystem<ECS::SimulationSystemGroup>());
    }
}

TEST_F(BattleServer, GivesUpAWorldThatFailsAndStopsAtItsLimit)
{
    Restart({"--botsAmount", "0", "--maxBattles", "1"});
    Staging.AddSystems = [](auto&, auto&) { throw Error("No world."); };
    ExpectedErrors = {"Exception: No world."};
    AskForState(Ann);
    Assign({Ann});
    Server->TickUntil([&] { return Reported() == "finish Normal, "; });

    Staging.AddSystems = nullptr;
    BeginBattle({Ann, Ben});
    StrikeDown({Ben});
    EXPECT_EQ(Reported(), "start, place 2, place 1, finish Shutdown, ");
    Server->TickUntil(&IsQuitRequested);
}

TEST_F(BattleServer, EndsWithoutTheMapOfItsMatch)
{
    Assign({Ann});
    Server->Fleet.NextBattle->Flags = {"SlowerGameplay_target"};
    Server->TickUntil(&IsQuitRequested);
    Server.reset();
    EXPECT_EQ(RunLoop(), 1);

    ExpectedErrors = Errors();
    ASSERT_FALSE(ExpectedErrors.empty());
    EXPECT_TRUE(ExpectedErrors.back().contains("The map BattleMap_SlowerGameplay can't be loaded"));
}

TEST_F(BattleServer, KeepsAnOwnerIdForEverybody)
{
    Assign({Ann, Ben});
    WaitForBattle();
    for (int i = 0; i < 1100; ++i)
        AskForState(Ann);
    EXPECT_TRUE(Heard(Ann).ends_with("owner 1022"));
    AskForState(Ben);
    EXPECT_TRUE(Heard(Ben).ends_with("owner 1023"));
    ExpectedErrors = {"Error: [All 1024 owner ids used.]"};
}

TEST_F(BattleServer, OfTheTutorialTakesOnlyItsPlayerAgainAndAgain)
{
    struct Trace final : Api::EventWriter
    {
        std::string Heard;
        void Send(const Api::SharedEvent& event, DeliveryMethod) override
        {
            if (auto name = Describe(*event); !name.empty())
                Heard += name + ", ";
        }
    };
    Server.reset();
    OpenMap("Scenes/TutorialMap");
    App::Server::TutorialServerEnvironment tutorial;
    auto& manager = tutorial.GetBattleManager();
    manager.Staging = &Staging;
    auto router = tutorial.InitRouter();
    auto trace = std::make_shared<Trace>();
    auto heardIn = [&](double seconds) {
        for (const double end = Clock::Now() + seconds; Clock::Now() < end; tutorial.OnUpdate())
            RunFrame(Clock::FixedStep());
        return std::exchange(trace->Heard, "");
    };

    // he comes when the world is there already
    tutorial.SetPlayer(Ann);
    tutorial.UpdateTutorialFlags({});
    heardIn(1);
    router->AddConnection(Ann, trace);
    router->ProcessCall(Ann, std::make_shared<BattleSettingsCall>());
    EXPECT_EQ(heardIn(1), "starts, Deployment, names, owner 1, settings, inventory, Active, ");
    EXPECT_NE(manager.CurrentBattle()->GetPlayerSubject(Ann).Id, 0u);

    // another program of the machine finds no battle, and takes nobody's
    const auto stranger = std::make_shared<Trace>();
    router->AddConnection(Ben, stranger);
    router->ProcessCall(Ben, std::make_shared<BattleInvalidateCall>());
    EXPECT_EQ(stranger->Heard, "None, ");

    // a script without stages
    MakeNode("Script").AddComponent<Tutorial::BattleTutorialManager>();
    EXPECT_EQ(heardIn(4), "place 0 Tutorial for -1, ");
    EXPECT_EQ(heardIn(2), "starts, Deployment, names, owner 1, inventory, Active, ");
    EXPECT_EQ(manager.CurrentBattle()->BattleId(), "tutor_battle_1");

    tutorial.OnDestroy();
    router->RemoveAllConnections();
}

TEST_F(BattleServer, IsNotHarmedByForgedCalls)
{
    Restart({"--botsAmount", "4"});
    Headless::ForgedCalls forged(1);
    std::vector<Headless::Player*> honest{&Server->Join(Ann), &Server->Join(Ben)};

    auto forge = [&] {
        for (auto& id : {Cid, Dan, Guid::New()})
        {
            for (auto& call : forged.NextBurst())
                Server->CallWithBytes(id, call);
            Server->InboxOf(id).Events.clear();
            if (id != Cid && id != Dan)
                Server->Forget(id);
        }
    };

    for (int squad : {1, 2})
    {
        Assign({Ann, Cid, Ben, Dan}, squad);
        Server->TickUntil([&] { return forge(), Server->Manager().CurrentBattle() != nullptr; });
        const double end = Clock::Now() + 30;
        Server->TickUntil([&] {
            forge();
            if (!Server->Manager().CurrentBattle())
                return true;
            if (Battle().IsDisposing() || Battle().IsDead())
                return false;
            for (auto& [id, fighter] : Battle().Players())
            {
                auto* transform = Battle().Entities().Find<Space::TransformComponent>(fighter.Entity);
                EXPECT_TRUE(!transform || glm::distance(transform->Position, {600, 600}) < 600);
                if (Clock::Now() > end && Server->Manager().IsHuman(id))
                    Server->StrikeDown(id);
            }
            return false;
        });
    }

    for (auto* player : honest)
    {
        EXPECT_EQ(player->Results.size(), 2u);
        EXPECT_EQ(player->DecodingFailures(), 0);
    }
    ExpectedErrors = Errors();
    EXPECT_LE(ExpectedErrors.size(), 2 * (Lib::Net::PeerLog::LinesInAll + 2u));
    for (auto& line : ExpectedErrors)
        EXPECT_FALSE(line.starts_with("Exception: ")) << line;
}

}
