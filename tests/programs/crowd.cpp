// Headless players for a battle server on this machine, each with a UDP connection of his own.
//
//   --port N           the server's; 5555 unless given
//   --players N        up to 30. The first is the player of the canned match, and tells each second what he knows
//   --fleet PORT       is the meta server too, whose matches are the crowd; prints every report. Start the server with
//                      --metaIp 127.0.0.1 --metaPort PORT --metaApiAuthToken ANYTHING
//   --squad N          with --fleet: in squads of so many
//   --outage FROM,TO   with --fleet: that port is closed between these two seconds of the run
//   -logIn             one player, who logs in at the meta server (--metaIp, --metaPort) and queues there
//   --matches N        ends after so many; one with --fleet, unless --seconds is given
//   --seconds N        ends after so long
//   -badNetwork        messages take longer and datagrams get lost
//   -reconnect         everybody drops his connection now and then
//   -hostile           forgers join: two who are in the fleet's matches, and two with ever new ids
//
// The exit code is 0 when every snapshot was read, no connection was lost on a good network, and the fleet heard each
// result once.

#include "engine/base/switches.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "net/battle/transport/global_udp_network.h"
#include "start_up.h"
#include "tests/support/headless/enlistment.h"
#include "tests/support/headless/remote_forger.h"
#include "tests/support/headless/remote_player.h"
#include "tests/support/headless/web_fleet.h"
#include "tests/support/simulated_network.h"

#include <algorithm>
#include <cstdio>
#include <span>
#include <thread>

using namespace Headless;
using namespace Lib::Engine;

namespace
{

struct Options
{
    std::uint32_t Port = 5555, Players = 1, Squad = 1;
    std::optional<std::uint32_t> FleetPort, Matches, Seconds;
    unsigned OutageFrom = 0, OutageTo = 0;
    bool LogsIn = false, IsNetworkBad = false, Reconnect = false, IsHostile = false;
    std::string Address = "127.0.0.1", BattleId = {};
    std::optional<Guid> Account{}; // of the first player
};

Options ReadOptions(std::span<const char* const> arguments)
{
    Options options;
    const auto readOutage = [&](auto& text) {
        if (std::sscanf(text.c_str(), "%u,%u", &options.OutageFrom, &options.OutageTo) != 2)
            throw FormatError("FROM,TO in seconds");
    };
    std::string knownToSettings;
    ReadSwitches(arguments, {
                                {"--port", options.Port},
                                {"--players", options.Players, 1, 30},
                                {"--fleet", options.FleetPort},
                                {"--squad", options.Squad, 1},
                                {"--outage", readOutage},
                                {"-logIn", options.LogsIn},
                                {"--metaIp", knownToSettings},
                                {"--metaPort", knownToSettings},
                                {"--matches", options.Matches},
                                {"--seconds", options.Seconds},
                                {"-badNetwork", options.IsNetworkBad},
                                {"-reconnect", options.Reconnect},
                                {"-hostile", options.IsHostile},
                            });
    if (options.FleetPort && !options.Matches && !options.Seconds)
        options.Matches = 1;
    return options;
}

// false when somebody interrupts
bool AwaitFirstBattle(const Enlistment& enlistment, Options& options)
{
    std::puts("player 1 logs in and queues");
    while (!enlistment.BattleServer)
    {
        if (IsQuitRequested())
            return false;
        std::this_thread::sleep_for(std::chrono::duration<double>(Clock::FixedStep()));
        RunFrame(Clock::FixedStep());
    }
    options.Address = enlistment.BattleServer->Address;
    options.Port = enlistment.BattleServer->Port;
    options.BattleId = enlistment.BattleId;
    options.Account = enlistment.Id();
    return true;
}

class Session
{
public:
    explicit Session(const Options& options) : _options(options)
    {
        const auto server = _network.CreateClientResource(options.Address, options.Port, options.BattleId);
        for (std::uint32_t i = 0; i < options.Players; ++i)
        {
            auto id = i == 0 ? options.Account.value_or(Guid::Parse(CannedFleet().CannedBattle().Players.at(0).Uuid))
                             : Guid::New();
            _players.push_back(std::make_unique<RemotePlayer>(_invited.emplace_back(id), server, options.Reconnect));
        }
        _toldResults.resize(_players.size());

        for (int i = 0; options.IsHostile && i < 2; ++i)
        {
            _forgers.emplace_back(_invited.emplace_back(Guid::New()), options.BattleId, int(options.Port), 2 * i);
            _forgers.emplace_back(std::nullopt, "", int(options.Port), 2 * i + 1);
        }
        if (options.FleetPort)
            _fleet.emplace(std::uint16_t(*options.FleetPort));
    }

    // until the matches are played, the time is up, or somebody interrupts
    void Run()
    {
        const double start = Clock::RealNow(), step = Clock::FixedStep();
        double due = start;
        for (unsigned second = 0; !IsOver(second) && !IsQuitRequested();
             due = std::max(due + step, Clock::RealNow() - step))
        {
            std::this_thread::sleep_for(std::chrono::duration<double>(due - Clock::RealNow()));
            RunFleet(second);
            Tick();
            if (auto now = unsigned(Clock::RealNow() - start); std::exchange(second, now) != now)
                TellState(now);
        }
    }

    bool Judge() const
    {
        int results = 0, winners = 0, losses = 0, reconnections = 0, failures = 0;
        for (auto& player : _players)
        {
            results += int(player->Mind.Results.size());
            winners += int(std::ranges::count(player->Mind.Results, 1, &Player::Result::Place));
            losses += player->Losses;
            reconnections += player->Reconnections;
            failures += player->Mind.DecodingFailures();
        }
        std::printf("%d results, %d of them first places; %d reconnections, %d connections lost; %d packets unread\n",
                    results, winners, reconnections, losses, failures);

        // an interrupted server drops everybody, and an unfinished match may have reports on their way
        return failures == 0 && (losses == 0 || _options.IsNetworkBad || IsQuitRequested()) &&
               (!HasPlayedAll() || AreReportsRight());
    }

private:
    bool HasPlayedAll() const
    {
        if (!_options.Matches)
            return false;
        return (_fleet ? std::size_t(_fleet->FinishedBattles) : _players[0]->Mind.Results.size()) >= *_options.Matches;
    }

    bool IsOver(unsigned second)
    {
        // the last results may be slower than the report of the battle's end
        constexpr int patience = 3;
        if (!HasPlayedAll())
            _lastSecondOfPlay = second;
        return (_options.Seconds && second >= *_options.Seconds) || second > _lastSecondOfPlay + patience;
    }

    void RunFleet(unsigned second)
    {
        if (!_fleet)
            return;
        _fleet->SetOpen(second < _options.OutageFrom || second >= _options.OutageTo);
        if (_battlesGiven == _fleet->FinishedBattles && !HasPlayedAll())
        {
            ++_battlesGiven;
            _fleet->Fleet.NextBattle = _fleet->Fleet.MakeBattle(_invited, int(_options.Squad));
        }
    }

    void Tick()
    {
        RunFrame(Clock::FixedStep());
        _network.Process();
        for (auto& forger : _forgers)
            forger.Tick();
        for (std::size_t i = 0; i < _players.size(); ++i)
        {
            _players[i]->Tick();
            for (auto& results = _players[i]->Mind.Results; _toldResults[i] < results.size();)
                TellResult(i, results[_toldResults[i]++]);
        }
    }

    void TellState(unsigned second) const
    {
        auto& first = *_players[0];
        std::printf("%u:%02u player 1 %s\n", second / 60, second % 60,
                    first.IsConnected() ? first.Mind.Describe().c_str() : "connects");
    }

    static void TellResult(std::size_t player, const Player::Result& result)
    {
        std::puts(Format("player {0}: place {1}, {2}, {3} kills; reward: {4} + {5} loot points, {6} league points",
                         player + 1, int(result.Place), result.Outcome, int(result.KillCount),
                         result.Reward->LootPoints, result.Reward->BonusLootPoints, result.Reward->LeaguePoints)
                      .c_str());
    }

    std::vector<std::uint32_t> PlacesOf(std::size_t player) const
    {
        std::vector<std::uint32_t> places;
        for (auto& result : _players[player]->Mind.Results)
            places.push_back(result.Place);
        return places;
    }

    bool AreReportsRight() const
    {
        if (!_fleet)
            return true;

        int faults = 0;
        auto expect = [&](bool holds, std::size_t player, const char* fault) {
            if (!holds)
                std::printf("FAULT %d: player %zu %s\n", ++faults, player + 1, fault);
        };
        for (std::size_t i = 0; i < _players.size(); ++i)
        {
            auto reported = _fleet->Places.find(_players[i]->Id.ToString());
            expect(PlacesOf(i).size() == *_options.Matches, i, "has not one result for each match");
            expect(reported != _fleet->Places.end() && reported->second == PlacesOf(i), i,
                   "was not reported once with the place that he was told");
            expect(PlacesOf(i) == PlacesOf(i - i % _options.Squad), i, "does not share the place of his squad");
        }
        return faults == 0;
    }

    const Options _options;
    Lib::Net::GlobalUdpNetwork _network;
    std::vector<std::unique_ptr<RemotePlayer>> _players;
    std::vector<std::size_t> _toldResults;
    std::vector<RemoteForger> _forgers;

    std::optional<WebFleet> _fleet;
    std::vector<Guid> _invited;
    int _battlesGiven = 0;
    unsigned _lastSecondOfPlay = 0;
};

}

int main(int count, char** arguments)
{
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    QuitOnSignals();
    try
    {
        auto options = ReadOptions({arguments + 1, arguments + count});
        StartProgram(count, arguments);
        StartGameContent();
        if (!LoadGameConfigs())
            return 2;
        SimulateNetwork(options.IsNetworkBad);
        options.BattleId = CannedFleet().CannedBattle().Uuid;

        std::optional<Enlistment> enlistment;
        if (options.LogsIn && !AwaitFirstBattle(enlistment.emplace(), options))
            return 0;

        Session session(options);
        session.Run();
        return session.Judge() ? 0 : 1;
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "crowd: %s\n", error.what());
        return 2;
    }
}
