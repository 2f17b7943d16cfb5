// Many battle servers on one meta server, each with a match of one headless player among bots:
//
//     fleet_trial [--servers N] [--minutes N]
//
// 4 servers for 8 minutes unless given, which is longer than any match. Players queue again after each match. The
// programs' logs stay in build/fleet/.
// It is no part of bench/bars: a hundred servers want a machine of their own.

#include "bench/bar.h"
#include "bench/child_process.h"
#include "config/app_settings/build_tag.h"
#include "config/app_settings/ip_endpoint.h"
#include "core/basis/command_line_parser.h"
#include "engine/base/text.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/own_fibers.h"
#include "engine/net/http_call.h"
#include "engine/net/web_server.h"
#include "local_meta/register_types.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/services.h"
#include "net/battle/transport/global_udp_network.h"
#include "net/meta/http/http_request_dispatcher.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "net/meta/protocol/record_json.h"
#include "tests/support/content_demo.h"
#include "tests/support/headless/remote_player.h"
#include "tests/support/own_folders.h"
#include "tests/support/relay.h"
#include "tests/support/simulated_network.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <list>
#include <thread>

namespace
{

namespace HttpCalls = Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::JsonSerializers;
using namespace Lib::Engine;
using Api::Protocol::Message::HttpResponse::Models::AuthorizationResult;
using Api::Protocol::Message::HttpResponse::Models::MatchmakingStatusData;
using Lib::Basis::CommandLineParser;
using Mechanic::Matching::Model::MetaMatchingQueueState;

// Starts a meta server and several battle servers as child processes and plays matches on them
// with one headless player for each server. Trial owns all of it and runs in one thread: its Tick
// drives the fibers, the network and the players, so nothing proceeds while nobody ticks. Each
// Recruit logs in over HTTP, queues when the shared Queue is free, fights and adds up what he was
// told. TickReports meanwhile collects the servers' timing. At the end the programs are closed
// first, then their database and logs are compared with what the players saw.
const std::filesystem::path LogFolder = BUILD_FOLDER "/fleet";

// Counts lines, not occurrences. A file that doesn't exist yet gives 0, so it can be asked while a
// program is still starting.
std::size_t CountIn(const std::filesystem::path& file, std::string_view text)
{
    std::ifstream stream(file);
    std::size_t count = 0;
    for (std::string line; std::getline(stream, line);)
        count += line.contains(text);
    return count;
}

// What servers and meta server complain of, each with its file. That a build has no address for error reports is none.
int TellLoggedErrors()
{
    int errors = 0;
    for (auto& log : std::filesystem::directory_iterator(LogFolder))
    {
        std::ifstream stream(log.path());
        for (std::string line; std::getline(stream, line);)
        {
            // The programs log in two notations, in brackets and as JSON. A line with several
            // marks still counts once.
            const bool isError = std::ranges::any_of(
                std::array{"[Error]", "[Exception]", R"("logLevel":"Error")", R"("logLevel":"Exception")"},
                [&](const char* mark) { return line.contains(mark); });
            if (!isError || line.contains("Sentry SDK failed to start: no URI"))
                continue;
            ++errors;
            std::printf("%s: %s\n", log.path().filename().c_str(), line.c_str());
        }
    }
    return errors;
}

// Goes through the status file word by word; after the wanted label the next word is the amount,
// so "RssAnon: 5120 kB" gives 5120. The colon belongs to the label. A process that is gone has no
// file and counts as 0.
double KilobytesOf(int process, std::string_view kind)
{
    std::ifstream status(Format("/proc/{0}/status", process));
    for (std::string word; status >> word;)
        if (double amount = 0; word == kind && status >> amount)
            return amount;
    return 0;
}

// The requests of one account.
class MetaLine
{
public:
    explicit MetaLine(std::uint16_t port) : _port(port) {}

    // A refusal is an error.
    template <class Result>
    Task<Result> Ask(const Lib::Net::Http::HttpRequestBase& request)
    {
        // The callback takes a copy, because this method returns long before the answer comes.
        TaskSource<Result> outcome;
        Send(request, [outcome](const std::string& body) {
            outcome.SetResult(ReadRecord<Result>(*ParseJson(body).Find("result")));
        });
        return outcome.GetTask();
    }

    // For requests whose answer holds nothing of interest: the body is not read, and any status
    // from 200 to 299 completes the task.
    Task<bool> Tell(const Lib::Net::Http::HttpRequestBase& request)
    {
        TaskSource<bool> outcome;
        Send(request, [outcome](const std::string&) { outcome.SetResult(true); });
        return outcome.GetTask();
    }

    // Set after the login, which itself goes out without it; every later request carries it.
    std::string Token;

private:
    void Send(const Lib::Net::Http::HttpRequestBase& request, std::function<void(const std::string& body)> answered)
    {
        using Lib::Net::Http::HttpRequestDispatcher;
        SendHttp({request.RequestMethod(),
                  Format("http://127.0.0.1:{0}/{1}", _port, request.RequestPath()),
                  {{HttpRequestDispatcher::HEADER_AUTH_TOKEN, Token},
                   {HttpRequestDispatcher::HEADER_VERSION_TOKEN, App::Settings::BuildTag::GetTag()}},
                  Lib::Net::Http::JsonBodySerializer::WriteBody(request)},
                 [answered = std::move(answered), path = request.RequestPath()](const HttpResult& result) {
                     // Whole division keeps the hundreds: 204 gives 2 and passes, 404 gives 4 and
                     // throws.
                     if (result.Response.Status / 100 != 2)
                         throw IoError(Format("{0} is answered with {1}: {2}{3}", path, result.Response.Status,
                                              result.Response.Body, result.Failure));
                     answered(result.Response.Body);
                 });
    }

    const std::uint16_t _port;
};

// Only one of all may stand in the queue, so that each gets a match of his own.
struct Queue
{
    // Needs no lock, as fibers of one thread change only at a co_await and there is none between
    // the test and the setting.
    bool IsTaken = false;
    // Keeps players from queueing again. Who is already in the queue or in a match goes on.
    bool IsClosed = false;
};

// Plays match after match in a fiber that starts with the constructor. The fiber uses this, so a
// Recruit must not move; Trial keeps them in a list for that.
class Recruit
{
public:
    Recruit(Guid device, std::uint16_t metaPort, Lib::Net::GlobalUdpNetwork& network, Queue& queue)
        : _device(device),
          _network(network),
          _queue(queue),
          _meta(metaPort)
    {
        StartFiber(_fibers, Serve());
    }

    Guid Id;
    int Matches = 0, LeaguePoints = 0, Losses = 0, PacketsUnread = 0;

    // There is a fighter only between the match being found and Leave. His Tick brings in the
    // results that Serve waits for.
    void Tick()
    {
        if (_fighter)
            _fighter->Tick();
    }

    // Being connected is not enough: the server must have shown the player his own fighter.
    bool IsInMatch() const { return _fighter && _fighter->Mind.View().Self(); }

private:
    Fiber Serve()
    {
        const auto login = co_await _meta.Ask<AuthorizationResult>(HttpCalls::AuthorizeByGuidRequest(_device));
        Id = login.Uuid;
        _meta.Token = login.Token;

        // Has no end of its own; the fiber stops when _fibers is destroyed.
        while (true)
        {
            while (_queue.IsTaken || _queue.IsClosed)
                co_await NextFrame();
            _queue.IsTaken = true;
            co_await _meta.Tell(HttpCalls::MatchmakingJoinRequest());
            MatchmakingStatusData status;
            while (status.Status != MetaMatchingQueueState::Matched)
            {
                co_await RealSeconds(0.2);
                status = co_await _meta.Ask<MatchmakingStatusData>(HttpCalls::MatchmakingStatusRequest());
            }
            // Given back once the match is found, not when it is over, so that the next player can
            // queue while this one fights.
            _queue.IsTaken = false;

            const auto server = App::Settings::IPEndpointHelper::CreateIpEndpoint(status.Address);
            _fighter.emplace(Id, _network.CreateClientResource(server.Address, server.Port, status.Uuid), false);
            while (_fighter->Mind.Results.empty())
                co_await NextFrame();
            Leave();
        }
    }

    void Leave()
    {
        ++Matches;
        // Needs a result with a reward. Serve calls this only after the first result has come.
        LeaguePoints += _fighter->Mind.Results.front().Reward->LeaguePoints;
        Losses += _fighter->Losses;
        PacketsUnread += _fighter->Mind.DecodingFailures();
        // Last, because the sums above read from the fighter.
        _fighter.reset();
    }

    const Guid _device;
    Lib::Net::GlobalUdpNetwork& _network;
    Queue& _queue;
    MetaLine _meta;
    std::optional<Headless::RemotePlayer> _fighter;
    // Declared last, so it is destroyed first and the fiber ends before the members it uses.
    OwnFibers _fibers;
};

// Hears what the servers report of the time between their ticks.
class TickReports final : public Receiver
{
public:
    TickReports() : _server({}, Delegate<void(WebExchange)>(this, &TickReports::Take)) {}

    std::string Address() const { return Format("http://127.0.0.1:{0}/", _server.Port()); }

    // of each match, in milliseconds
    std::vector<double> Percentiles99;

private:
    static double NumberOf(const JsonValue& value)
    {
        // JSON numbers come as fraction or integer, 41.5 or 41, and both occur for the same
        // member. The value must be one of them.
        return value.AsFraction() ? *value.AsFraction() : double(*value.AsInteger());
    }

    void Take(WebExchange exchange)
    {
        // One request may bring many events, one in each line. Others than those of tick times are
        // passed over, but the request is answered all the same.
        for (auto line : Split(exchange.Request.Body, '\n'))
            if (line.contains("server__battle_perf_stats"))
            {
                // name, id, time, members
                const auto event = ParseJson(line);
                Percentiles99.push_back(NumberOf(*event.AsArray()->at(3).Find("sim_perc99")));
            }
        exchange.Answer({200, {}, "{}"});
    }

    // Declared after the list, so it is destroyed first and cannot deliver into a list that is
    // gone.
    WebServer _server;
};

class Trial
{
public:
    explicit Trial(unsigned count) : _count(count)
    {
        // Old logs have to go before anything starts: waiting for a program and counting errors
        // both read whole files, and would take lines of the last trial for new ones.
        std::filesystem::remove_all(LogFolder);
        std::filesystem::create_directories(LogFolder);
        // The word that the battle servers get as --metaApiAuthToken; both must stay the same. The
        // environment has to be set before the programs start, since they inherit it.
        setenv("BATTLE_SERVER_AUTH_TOKEN", "fleet", true);
        // the programs' own settings and path tables
        setenv("XDG_DATA_HOME", (_folders.Root / "programs").c_str(), true);
        setenv("XDG_CACHE_HOME", (_folders.Root / "programs").c_str(), true);
        // The order is needed: the meta server reads the accounts when it starts, and the battle
        // servers need the port it chose.
        WriteAccounts();
        StartMetaServer();
        StartServers();
    }

    bool Run(double minutes)
    {
        for (unsigned i = 0; i < _count; ++i)
            _recruits.emplace_back(DeviceOf(i), _metaPort, _network, _queue);
        // Players queue one after another, so the time grows with them: 100 seconds for 4. Early
        // matches may be over before the last one begins, so more matches than players end the
        // wait too. Judge still finds who never had one.
        TickUntil(60 + 10 * _count, "All players get a match.",
                  [&] { return std::ranges::all_of(_recruits, &Recruit::IsInMatch) || CountMatches() > int(_count); });
        std::printf("all have had a match; %zu minutes begin\n", std::size_t(minutes));

        const double start = Clock::RealNow(), processorBefore = ProcessorSecondsOfServers();
        // Ticks go on without a break, and the state is told every 30 seconds.
        for (double next = 30; Clock::RealNow() < start + minutes * 60; Tick())
            if (Clock::RealNow() > start + next)
            {
                next += 30;
                TellState(Clock::RealNow() - start);
            }
        // Taken before End, as the servers' clocks can't be read once they are closed.
        const double processor = ProcessorSecondsOfServers() - processorBefore;
        // If 4 servers use 96 seconds together in 480, that is 5 % for each.
        std::printf("a server takes %.1f %% of a core\n", 100 * processor / (Clock::RealNow() - start) / _count);

        End();
        return Judge();
    }

private:
    static Guid DeviceOf(unsigned number)
    {
        // The added number keeps the last group at 12 digits: 7 becomes 100000000007. Accounts and
        // recruits both ask here, so each login meets its account.
        return Guid::Parse(Format("00000009-0000-4000-8000-{0}", std::to_string(100000000000 + number)));
    }

    void WriteAccounts() const
    {
        std::ofstream file(_folders.Root / "accounts.json");
        file << R"({"accounts": [)";
        for (unsigned i = 0; i < _count; ++i)
            file << (i > 0 ? "," : "") << R"({"name": "Recruit )" << i + 1 << R"(", "deviceGuid": ")"
                 << DeviceOf(i).ToString() << R"(", "flags": []})";
        file << "]}";
    }

    void StartMetaServer()
    {
        const auto log = LogFolder / "meta_server.log";
        // Port 0 lets the system choose a free one, which is read from the log below.
        _metaServer.emplace(std::vector<std::string>{BUILD_FOLDER "/meta_server", "--port", "0", "--matchWait", "0",
                                                     "--database", _folders.Root / "meta.db", "--fixture",
                                                     _folders.Root / "accounts.json"},
                            log);
        constexpr std::string_view ready = "listening on 127.0.0.1:";
        TickUntil(60, "The meta server starts.", [&] { return CountIn(log, ready) > 0; });
        std::ifstream stream(log);
        // The port follows the text directly, and stoi stops at the first character that is no
        // digit.
        for (std::string line; std::getline(stream, line);)
            if (auto place = line.find(ready); place != line.npos)
                _metaPort = std::uint16_t(std::stoi(line.substr(place + ready.size())));
    }

    // The first one makes the path tables that all share; then as many at a time as there are cores.
    void StartServers()
    {
        // The standard library may answer 0 when it doesn't know the cores, and then the loop
        // below would never start a second server.
        const auto atOnce = std::max(std::thread::hardware_concurrency(), 1u);
        while (_servers.size() < _count)
        {
            // With 8 cores, 20 servers start in groups of 1, 8, 8 and 3.
            for (auto more = _servers.empty() ? 1 : atOnce; more > 0 && _servers.size() < _count; --more)
            {
                const auto name = Format("server_{0}", _servers.size() + 1);
                _servers.emplace_back(std::vector<std::string>{BUILD_FOLDER "/game", "--serverName", name,
                                                               "--serverPort", std::to_string(FreePort()), "--metaIp",
                                                               "127.0.0.1", "--metaPort", std::to_string(_metaPort),
                                                               "--metaApiAuthToken", "fleet", "--statisticsUri",
                                                               _reports.Address()},
                                      LogFolder / (name + ".log"));
            }
            // Each group is awaited before the next starts. The log is counted from its beginning,
            // so the count is compared with all servers so far.
            TickUntil(120, "The battle servers start.", [&] {
                return CountIn(LogFolder / "meta_server.log", "A battle server is announced") >= _servers.size();
            });
        }
        std::printf("%u battle servers are announced\n", _count);
    }

    void Tick()
    {
        // Steps follow a schedule, so a late one is caught up by shorter sleeps. The lag is cut to
        // one second: if the schedule says 10 when it is 15, it goes on from 14 rather than
        // rushing through five seconds of steps.
        _due = std::max(_due + Clock::FixedStep(), Clock::RealNow() - 1);
        // When the time has already passed, the duration is negative and the sleep returns at
        // once.
        std::this_thread::sleep_for(std::chrono::duration<double>(_due - Clock::RealNow()));
        RunFrame(Clock::FixedStep());
        _network.Process();
        for (auto& recruit : _recruits)
            recruit.Tick();
    }

    void TickUntil(double seconds, const char* hope, const std::function<bool()>& condition)
    {
        // The condition is asked before the time, so one that holds already costs no tick, and one
        // fulfilled at the last moment still counts.
        for (const double end = Clock::RealNow() + seconds; !condition(); Tick())
            if (Clock::RealNow() > end)
                throw TimeoutError(Format("This doesn't happen: {0}", hope));
    }

    int CountMatches() const
    {
        int count = 0;
        for (auto& recruit : _recruits)
            count += recruit.Matches;
        return count;
    }

    // More reports than expected give 0 and not a negative number, which would hide late matches
    // in Judge's sum.
    int CountMissingReports() const { return std::max(_expectedReports - int(_reports.Percentiles99.size()), 0); }

    // What the servers share counts once.
    double Gigabytes() const
    {
        double own = 0, shared = 0;
        const auto add = [&](int process) {
            own += KilobytesOf(process, "RssAnon:");
            // The largest share stands for all, as the servers map the same files. Two servers
            // with 300 MB of their own and 200 MB shared make 800 MB, not 1,000.
            shared = std::max(shared, KilobytesOf(process, "RssFile:") + KilobytesOf(process, "RssShmem:"));
        };
        for (auto& server : _servers)
            add(server.Id());
        add(_metaServer->Id());
        // This program counts too, with all its headless players.
        add(getpid());
        // The amounts are in kilobytes, and 2 to the 20th of them make a gigabyte.
        return (own + shared) / (1 << 20);
    }

    double ProcessorSecondsOfServers() const
    {
        double seconds = 0;
        // A server that has ended has no clock to be found and is left out of the sum.
        for (auto& server : _servers)
            if (clockid_t clock{}; clock_getcpuclockid(server.Id(), &clock) == 0)
                seconds += SecondsOf(clock);
        return seconds;
    }

    void TellState(double seconds)
    {
        // The printed memory is the highest seen so far, not that of the moment.
        _peak = std::max(_peak, Gigabytes());
        std::printf("%4.0f s: %d of %u fight, %d matches are over, %.1f GB\n", seconds,
                    int(std::ranges::count_if(_recruits, &Recruit::IsInMatch)), _count, CountMatches(), _peak);
        // Output into a file or pipe is buffered, and without this the state would show up late.
        std::fflush(stdout);
    }

    // The last results may still be on their way, and reports of ticks take longest.
    void End()
    {
        // Measured once more while the programs still run.
        _peak = std::max(_peak, Gigabytes());
        _queue.IsClosed = true;
        _expectedReports = CountMatches();
        // Running out of time is no error here; Judge counts the reports that are missing.
        for (const double end = Clock::RealNow() + 60; CountMissingReports() > 0 && Clock::RealNow() < end;)
            Tick();
        for (auto& server : _servers)
            server.AskToEnd();
        // Ticking goes on while the servers close, so that network and web server still answer
        // them.
        for (const double end = Clock::RealNow() + 5; Clock::RealNow() < end;)
            Tick();
        _servers.clear();
        // Closed after the battle servers, and before Judge opens its database.
        _metaServer.reset();
    }

    bool Judge()
    {
        App::LocalMeta::Options options;
        options.Database = _folders.Root / "meta.db";
        App::LocalMeta::Services services(options);

        int wronglyBooked = 0, losses = 0, unread = 0;
        for (auto& recruit : _recruits)
        {
            // Throws for an unknown Id, so each recruit must have logged in.
            const auto account = services.Accounts.Find(recruit.Id).value();
            // A wrong account counts once, even if both matches and points differ.
            wronglyBooked += account.BattlesPlayed != recruit.Matches ||
                             LadderOf(account, App::LocalMeta::OverallLadder).Points != recruit.LeaguePoints;
            losses += recruit.Losses;
            unread += recruit.PacketsUnread;
        }

        const auto idle = std::ranges::count(_recruits, 0, &Recruit::Matches);
        auto& intervals = _reports.Percentiles99;
        // The median and the maximum below are read by position, which needs the order.
        std::ranges::sort(intervals);
        // 2000 times the step in seconds is two steps in milliseconds: a step of 0.05 gives a
        // limit of 100.
        const auto late = std::ranges::count_if(
            intervals, [](double milliseconds) { return milliseconds > 2000 * Clock::FixedStep(); });
        std::printf("%d matches, %d connections lost, %d packets unread\n", CountMatches(), losses, unread);
        if (!intervals.empty())
            std::printf("between two ticks, in 99 of 100: at most %.0f ms in half of the matches, %.0f ms in all\n",
                        intervals[intervals.size() / 2], intervals.back());

        bool holds = PrintBar("players without a match that is over", double(idle), 0);
        holds &= PrintBar("players whose matches and points are not booked as they were told", wronglyBooked, 0);
        holds &= PrintBar("matches without a report of their ticks, or with over 1 % of them a step late",
                          double(late) + CountMissingReports(), 0);
        holds &= PrintBar("packets that no player could read", unread, 0);
        holds &= PrintBar("errors logged", TellLoggedErrors(), 0);
        // The bar stands before &&, so it is printed even if another one has failed.
        return PrintBar("memory of all", _peak, 20, "GB") && holds;
    }

    const unsigned _count;
    // Stands above the processes, so the folder outlives them when the trial is left by an
    // exception.
    const OwnFolders _folders;
    TickReports _reports;
    std::optional<ChildProcess> _metaServer;
    std::uint16_t _metaPort = 0;
    std::list<ChildProcess> _servers;

    Lib::Net::GlobalUdpNetwork _network;
    Queue _queue;
    // Below the network and the queue, to which the recruits hold references, so they are
    // destroyed before both.
    std::list<Recruit> _recruits;
    int _expectedReports = 0;
    double _due = 0, _peak = 0;
};

bool RunTrial()
{
    // Judge uses the meta server's services inside this program, and needs their types.
    App::LocalMeta::RegisterLocalMetaTypes(Types());
    SimulateNetwork(false);
    const auto servers = CommandLineParser::GetUIntArgumentValue("--servers").value_or(4);
    const auto minutes = CommandLineParser::GetUIntArgumentValue("--minutes").value_or(8);
    return Trial(servers).Run(minutes);
}

}

int main(int count, char** arguments) { return RunContentDemo(count, arguments, &RunTrial, DemoContent::Built); }
