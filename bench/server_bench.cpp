// Checks what a battle server costs: first in this process on a simulated clock, then as the program `game` with thirty
// players over UDP. With --servers N so many of those run at once, and the worst counts.

#include "allocations.h"
#include "bar.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/replication/send_snapshot_system.h"
#include "bots/path_finding/auto_navigation_system.h"
#include "bots/perception/bot_system_group.h"
#include "core/basis/command_line_parser.h"
#include "engine/base/process.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "net/battle/transport/global_udp_network.h"
#include "net/battle/transport/server_resource.h"
#include "server/world/battle_services.h"
#include "server/world/battle_world.h"
#include "tests/support/content_demo.h"
#include "tests/support/headless/local_server.h"
#include "tests/support/headless/remote_player.h"
#include "tests/support/headless/series.h"
#include "tests/support/headless/web_fleet.h"
#include "tests/support/simulated_network.h"
#include "tests/support/ticked_wall_clock.h"

#include <csignal>
#include <fcntl.h>
#include <fstream>
#include <list>
#include <map>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

using namespace Headless;
using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Mechanic::Battle::Impl::Server::BattleStaging;
using Mechanic::Battle::Impl::Server::BattleWorld;
using namespace Mechanic::Battle::Impl::Shared::System;

namespace
{

std::vector<Guid> ThirtyIds()
{
    std::vector<Guid> ids(30);
    std::ranges::generate(ids, &Guid::New);
    return ids;
}

// While it lives, the battle's systems are run one by one, and it adds up what each of them takes.
class SystemMeter
{
public:
    explicit SystemMeter(ECS::World& world)
    {
        auto loop = _before;
        for (auto& step : loop.Phase(PhaseKind::FixedUpdate).Steps)
            if (step.Kind == StepKind::WorldSimulation && step.Action)
                step.Action = [this, &world] { Run(*world.FindSystem<ECS::SimulationSystemGroup>()); };
        InstallLoop(std::move(loop));
    }
    ~SystemMeter() { InstallLoop(_before); }

    std::map<ECS::System*, double> Seconds;
    std::size_t AllocationsButForPackets = 0;

    // of the bots' minds and their navigation
    double BotSeconds = 0;
    std::map<std::string, std::size_t> BotAllocations;

private:
    void Run(ECS::System& system, bool isOfBots = false)
    {
        if (auto* group = dynamic_cast<ECS::SystemGroup*>(&system))
        {
            for (auto* member : group->Members())
                Run(*member,
                    isOfBots || dynamic_cast<BotSystemGroup*>(group) || dynamic_cast<AutoNavigationGroup*>(group));
            return;
        }
        auto& seconds = Seconds[&system];
        const auto allocations = ThreadAllocationCount;
        const double start = ThreadSeconds();
        system.Update();
        const double taken = ThreadSeconds() - start;
        const auto made = ThreadAllocationCount - allocations;

        seconds += taken;
        if (!dynamic_cast<SendSnapshotSystem*>(&system))
            AllocationsButForPackets += made;
        if (isOfBots)
            BotSeconds += taken;
        if (isOfBots && made > 0)
            BotAllocations[std::string(system.Type().Name())] += made;
    }

    const FrameLoop _before = CurrentLoop();
};

// Thirty humans on the real map. They are healed in every tick, so that the match stays full.
class FullMatch
{
public:
    explicit FullMatch(bool isPeaceful, const BattleStaging* staging = nullptr) : _server(staging)
    {
        Random::Reseed(1);
        for (auto& id : _ids)
            _server.Join(id).IsPeaceful = isPeaceful;
        _server.TickUntil([&] { return _server.Manager().IsServerStartupNotified(); });

        double assignedAt = 0;
        _server.Fleet.NextBattle = _server.Fleet.MakeBattle(_ids, 1);
        _server.OnMetaRequest = [&](auto&) { assignedAt = ThreadSeconds(); };
        _server.TickUntil([&] { return _server.Manager().CurrentBattle() != nullptr; });
        _server.OnMetaRequest = nullptr;
        _server.RunServer();
        SecondsToFirstTick = ThreadSeconds() - assignedAt;

        for (int tick = 0; tick < 100; ++tick)
            Tick();
    }

    double SecondsToFirstTick;

    // the server's seconds
    double Tick()
    {
        auto& entities = Battle().Entities();
        for (auto& [id, fighter] : Battle().Players())
            entities.Get<Stats::Health>(fighter.Entity).Value = entities.Get<Stats::HealthMax>(fighter.Entity).Value;
        _server.RunPlayers();
        const double start = ThreadSeconds();
        _server.RunServer();
        return ThreadSeconds() - start;
    }

    BattleWorld& Battle() { return *_server.Manager().CurrentBattle(); }
    int PlayersAlive() { return _server.Manager().ActivePlayersCount(); }

    // Every spawn and cast takes one.
    std::uint32_t NextIdentity() { return IdentityFabric(Battle().Services().Identities).AllocateIdentity().Value; }

private:
    const std::vector<Guid> _ids = ThirtyIds();
    LocalServer _server;
};

constexpr int FightingTicks = 2000;

bool PrintTickBars()
{
    FullMatch match(false);
    std::vector<double> ticks(FightingTicks);
    std::ranges::generate(ticks, [&] { return match.Tick() * 1000; });
    std::ranges::sort(ticks);
    std::printf("longest tick %.2f ms; %d players at the end\n", ticks.back(), match.PlayersAlive());
    bool holds = PrintBar("tick of a full match, median", ticks[ticks.size() / 2], 0.8, "ms");
    holds &= PrintBar("the same, 99th percentile", ticks[ticks.size() * 99 / 100], 4, "ms");
    return PrintBar("from assignment to first tick", match.SecondsToFirstTick, 0.5, "s") && holds;
}

void PrintDearestSystems()
{
    FullMatch match(false);
    SystemMeter meter(match.Battle().World());
    for (int tick = 0; tick < FightingTicks; ++tick)
        match.Tick();

    std::multimap<double, std::string, std::greater<>> byCost;
    for (auto& [system, seconds] : meter.Seconds)
        byCost.emplace(seconds / FightingTicks, system->Type().Name());
    std::for_each_n(byCost.begin(), 10,
                    [](auto& system) { std::printf("%8.1f us  %s\n", system.first * 1e6, system.second.c_str()); });
}

// All thirty walk through the astral world. A list still grows now and then, as they come to fuller places.
bool PrintAllocationBar()
{
    FullMatch match(true);
    SystemMeter meter(match.Battle().World());
    std::vector<std::size_t> quietTicks;
    for (int tick = 0; tick < 200; ++tick)
    {
        const auto identity = match.NextIdentity();
        meter.AllocationsButForPackets = 0;
        match.Tick();
        if (match.NextIdentity() == identity)
            quietTicks.push_back(meter.AllocationsButForPackets);
    }
    std::ranges::sort(quietTicks);
    std::printf("%zu ticks without spawns or casts, %zd of them without allocations\n", quietTicks.size(),
                std::ranges::count(quietTicks, 0u));
    return PrintBar("allocations in such a tick, but for its packets; median",
                    double(quietTicks.at(quietTicks.size() / 2)), 0);
}

// The thirty are steered as bots, and still get their snapshots.
bool PrintBotBars()
{
    constexpr int Ticks = 1000;
    const BattleStaging staging{.ArePlayersTaggedAsBots = true};
    FullMatch match(true, &staging);

    std::vector<double> ticks(Ticks);
    std::ranges::generate(ticks, [&] { return match.Tick() * 1000; });

    AAutoNavigationSystem* navigation = nullptr;
    for (auto* member : match.Battle().World().FindSystem<AutoNavigationGroup>()->Members())
        navigation = navigation ? navigation : dynamic_cast<AAutoNavigationSystem*>(member);
    const auto searches = navigation->SearchCount();

    double seconds = 0, botSeconds = 0;
    {
        SystemMeter meter(match.Battle().World());
        for (int tick = 0; tick < Ticks; ++tick)
            seconds += match.Tick();
        botSeconds = meter.BotSeconds;
    }
    const double searchRate = double(navigation->SearchCount() - searches) / 30 / (Ticks * Clock::FixedStep());
    std::generate_n(std::back_inserter(ticks), FightingTicks, [&] { return match.Tick() * 1000; });
    std::ranges::sort(ticks);

    bool holds = PrintBar("tick of a full match of bots, 99th percentile", ticks[ticks.size() * 99 / 100], 4, "ms");
    holds &= PrintBar("bot systems and their navigation", 100 * botSeconds / seconds, 25, "% of the tick");
    return PrintBar("path searches per bot and second", searchRate, 2) && holds;
}

// Here nobody is told what bots do: neither telemetry, nor a human whose consumables a bot uses.
bool PrintBotAllocationBar()
{
    constexpr int Ticks = 1000;
    Mechanic::Battle::Impl::Server::NoBattleStatistics statistics;
    const BattleStaging staging{.Statistics = &statistics, .ArePlayersTaggedAsBots = true};
    FullMatch match(true, &staging);
    for (auto& [id, fighter] : match.Battle().Players())
        match.Battle().RemovePlayerBattleHandler(id);
    for (int tick = 0; tick < Ticks; ++tick)
        match.Tick();

    SystemMeter meter(match.Battle().World());
    for (int tick = 0; tick < Ticks; ++tick)
        match.Tick();
    double allocations = 0;
    for (auto& [system, count] : meter.BotAllocations)
    {
        std::printf("%8zu allocations in %s\n", count, system.c_str());
        allocations += double(count);
    }
    return PrintBar("allocations of the bot systems in 1,000 ticks", allocations, 0);
}

// The program `game`, with a fleet and players of its own. Nobody dies, so that its match stays full.
class ServerProcess
{
public:
    explicit ServerProcess(Lib::Net::GlobalUdpNetwork& network) : _network(network)
    {
        _fleet.PrintsReports = false;
        _fleet.SetOpen(true);
        auto probe = network.CreateServerResource(0, "127.0.0.1");
        _port = probe->Port();
        probe->Dispose();

        const auto port = std::to_string(_port), metaPort = std::to_string(_fleet.Port());
        const char* arguments[] = {GAME_PROGRAM, "--serverPort",  port.c_str(),     "--metaIp",
                                   "127.0.0.1",  "--metaPort",    metaPort.c_str(), "--metaApiAuthToken",
                                   "bench",      "-disableDeath", nullptr};
        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
        posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
        const int failure = posix_spawn(&_id, GAME_PROGRAM, &files, nullptr, const_cast<char**>(arguments), environ);
        posix_spawn_file_actions_destroy(&files);
        if (failure)
            throw IoError("The server can't be started.");
    }

    ~ServerProcess()
    {
        kill(_id, SIGKILL);
        waitpid(_id, nullptr, 0);
    }

    bool HasAnnouncedItself() const { return _fleet.HasServer; }

    void BeginMatch()
    {
        const auto ids = ThirtyIds();
        _fleet.Fleet.NextBattle = _fleet.Fleet.MakeBattle(ids, 1);
        for (auto& id : ids)
            _players.emplace_back(id, _network.CreateClientResource("127.0.0.1", _port, _fleet.Fleet.NextBattle->Uuid),
                                  false);
    }

    bool DoAllFight() const
    {
        return std::ranges::all_of(_players, [](auto& player) { return player.Mind.View().Self() != nullptr; });
    }

    void Tick()
    {
        for (auto& player : _players)
            player.Tick();
    }

    double ProcessorSeconds() const
    {
        clockid_t clock{};
        clock_getcpuclockid(_id, &clock);
        return SecondsOf(clock);
    }

    double PrivateMegabytes() const
    {
        std::ifstream status(Format("/proc/{0}/status", _id));
        double kilobytes = 0;
        for (std::string word; status >> word;)
            if (word == "RssAnon:")
                status >> kilobytes;
        return kilobytes / 1024;
    }

private:
    Lib::Net::GlobalUdpNetwork& _network;
    WebFleet _fleet{0};
    std::uint32_t _port;
    pid_t _id;
    std::list<RemotePlayer> _players;
};

class Machine
{
public:
    explicit Machine(unsigned servers)
    {
        while (servers-- > 0)
            _servers.emplace_back(_network);
    }

    bool PrintBars()
    {
        WaitForAll(&ServerProcess::HasAnnouncedItself);
        bool holds = PrintBar("idle server", PercentOfACore(15), 0.5, "% of a core");

        for (auto& server : _servers)
            server.BeginMatch();
        WaitForAll(&ServerProcess::DoAllFight);
        holds &= PrintBar("whole process with 30 players over UDP", PercentOfACore(60), 8, "% of a core");
        return PrintBar("private memory at the peak", _peak, 60, "MB") && holds;
    }

private:
    void Tick()
    {
        _due = std::max(_due + Clock::FixedStep(), Clock::RealNow() - 1);
        std::this_thread::sleep_for(std::chrono::duration<double>(_due - Clock::RealNow()));
        RunFrame(Clock::FixedStep());
        _network.Process();
        for (auto& server : _servers)
        {
            server.Tick();
            _peak = std::max(_peak, server.PrivateMegabytes());
        }
    }

    void WaitForAll(bool (ServerProcess::*isReady)() const)
    {
        for (const double end = Clock::RealNow() + 120; !std::ranges::all_of(_servers, isReady); Tick())
            if (Clock::RealNow() > end)
                throw Error("A server does not get on.");
    }

    double PercentOfACore(double seconds)
    {
        std::vector<double> before;
        for (auto& server : _servers)
            before.push_back(server.ProcessorSeconds());
        const double start = Clock::RealNow();
        while (Clock::RealNow() < start + seconds)
            Tick();

        double most = 0;
        for (auto taken = before.begin(); auto& server : _servers)
            most = std::max(most, server.ProcessorSeconds() - *taken++);
        return 100 * most / (Clock::RealNow() - start);
    }

    Lib::Net::GlobalUdpNetwork _network;
    std::list<ServerProcess> _servers;
    double _due = 0, _peak = 0;
};

bool PrintBars()
{
    SimulateNetwork(false);
    if (auto servers = Lib::Basis::CommandLineParser::GetUIntArgumentValue("--servers"))
        return Machine(*servers).PrintBars();

    bool holds = true;
    {
        TickedWallClock clock;
        holds &= PrintTickBars();
        PrintDearestSystems();
        holds &= PrintAllocationBar();
        holds &= PrintBotBars();
        holds &= PrintBotAllocationBar();
    }
    holds &= PlaySeries(200);
    return Machine(1).PrintBars() && holds;
}

}

int main(int count, char** arguments) { return RunContentDemo(count, arguments, &PrintBars, DemoContent::Built); }
