/*
 * Shows running matches as text. On a terminal, ShowMatches lets a ticker call LiveShow::Update,
 * which replaces a finished match, keeps the client on a living fighter and writes map, status and
 * news as one page. Watched holds one match, what it needs and the client it is seen through.
 * Elsewhere PrintTicks runs the frames itself and prints plain lines.
 */
#include "preview/show.h"

#include "battle/foundation/components/life_components.h"
#include "engine/base/receiver.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/streams/timers.h"
#include "preview/client.h"
#include "preview/match.h"

#include <fmt/format.h>

#include <sys/ioctl.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <deque>
#include <optional>

namespace Mechanic::Battle::Preview
{

using Lib::Engine::Clock;

namespace
{

// all, so that any of them can be watched
constexpr int HumanCount = 30;
constexpr std::size_t NewsLines = 5;

struct TerminalSize
{
    int Columns = 80;
    int Rows = 24;

    static TerminalSize Now()
    {
        winsize size{};
        // A terminal may report success and yet a size of zero, so that counts as a failure too.
        // Both give the 80 by 24 of the defaults.
        if (ioctl(STDOUT_FILENO, TIOCGWINSZ, &size) != 0 || size.ws_col == 0 || size.ws_row == 0)
            return {};
        return {size.ws_col, size.ws_row};
    }
};

// The terminal's second page without a cursor. What was there before comes back at the end.
class Page
{
public:
    Page() { Write("\x1b[?1049h\x1b[?25l"); }
    ~Page() { Write("\x1b[?25h\x1b[?1049l"); }
    // The destructor of a copy would bring back the old page while the first one is still drawing.
    Page(const Page&) = delete;
    Page& operator=(const Page&) = delete;

    void Show(const std::vector<std::string>& lines)
    {
        // Old text is overwritten instead of cleared first, which would flicker. Each line erases
        // its own rest, and the last sequence erases everything below. Breaks stand between the
        // lines only, since one after the last line would scroll a full page.
        std::string text = "\x1b[H";
        for (auto& line : lines)
            text += (&line == lines.data() ? "" : "\n") + line + "\x1b[K";
        Write(text + "\x1b[J");
    }

private:
    static void Write(const std::string& text)
    {
        std::fputs(text.c_str(), stdout);
        // The text does not end with a line break, so without the flush it could stay in the
        // buffer.
        std::fflush(stdout);
    }
};

char SignOf(const Sight& sight)
{
    switch (sight.Kind)
    {
    case Kind::Player:
        return '@';
    case Kind::Fighter:
        return 'F';
    case Kind::Loot:
        return '*';
    default:
        // Takes the first letter of the name, which therefore must not be empty.
        return sight.IsDead ? 'x' : char(std::tolower(sight.Name.front()));
    }
}

// The player stands in the middle. A letter is one unit wide and two high, as letters are.
std::vector<std::string> DrawMap(const Client& client, const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                                 int columns, int rows)
{
    std::vector<std::string> map(std::size_t(rows), std::string(std::size_t(columns), ' '));
    auto* player = client.Player();
    // Without a player there is no middle to draw around. The blank map keeps its full size, so
    // the lines below stay in their place.
    if (!player)
        return map;

    // The height is rounded to whole rows. With 80 columns and 17 rows the corner is 40 left of
    // the player and 16 above, which puts him in column 40 and row 8.
    auto corner = player->Position + Vector2(-columns / 2, rows / 2 * 2);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
        {
            auto place = corner + Vector2(column, -row * 2);
            // Blocked ground is tested first, so it shows as # inside the zone as well.
            map[std::size_t(row)][std::size_t(column)] = !ground.IsTraversable(place)         ? '#'
                                                         : client.DeathZone().Contains(place) ? '~'
                                                                                              : ' ';
        }

    // in the order of Kind, so that the player hides what he stands on
    for (int kind = int(Kind::Count); kind-- > 0;)
        for (auto& [identity, sight] : client.Sights())
        {
            auto column = std::lround(sight.Position.x - corner.x);
            // Rows count downwards while y grows upwards. With the corner 16 above the player,
            // something 4 above him gets (16 - 4) / 2 = 6, two rows over his row 8.
            auto row = std::lround((corner.y - sight.Position.y) / 2);
            if (int(sight.Kind) == kind && column >= 0 && column < columns && row >= 0 && row < rows)
                map[std::size_t(row)][std::size_t(column)] = SignOf(sight);
        }
    return map;
}

// A match through the client of one of its players; after his death, of another.
class Watched
{
public:
    Watched()
    {
        // The fighters are deployed by Start, so there is nobody to follow before it.
        match.Start();
        FollowSomebodyAlive();
    }

    void FollowSomebodyAlive()
    {
        using namespace Impl::Shared::Component::Stats;
        auto& world = match.World();
        // A fighter who has just died is still watched until he is tagged as long dead. If nobody
        // is alive by then, the loop finds no one and the old client stays.
        if (client && !world.Entities.Has<TagLongDead>(_fighter))
            return;

        for (auto& [id, fighter] : world.Participants.Players())
            if (world.Entities.Has<TagAlive>(fighter.Entity))
            {
                // This has to come before emplace, which destroys the client that is still
                // connected.
                world.Participants.DisconnectAll();
                world.Participants.Connect(id, client.emplace());
                _fighter = fighter.Entity;
                return;
            }
    }

    std::string Describe()
    {
        auto& zone = client->DeathZone();
        // The maximum keeps a timer slightly below zero from showing as -0.
        return fmt::format("{} alive, the circle {} {:.0f} s: {}", match.World().Participants.ActivePlayersCount(),
                           zone.IsChanging ? "shrinks for" : "waits", std::max(0.0f, zone.CurrentTimerTimeLeft),
                           client->Describe());
    }

    // The order of these members matters. Graph and statistics must outlive the match and so stand
    // before it, and the client, declared first, is destroyed after the match it is connected to.
    std::optional<Client> client;
    Impl::Server::NoBattleStatistics statistics;
    Lib::Engine::Pathfinding::BakedGraphProvider graph{UsualMap};
    Match match{{.Humans = HumanCount}, graph, statistics};

private:
    Entity _fighter = Entity::Null;
};

// Draws the match as often as it changes, and follows it with the next one.
class LiveShow final : public Lib::Engine::Receiver
{
public:
    void Update()
    {
        if (!_watched || _watched->match.IsOver())
        {
            // The old match is gone before the next one is built, so two never exist at the same
            // time.
            _watched.reset();
            _watched.emplace();
            _news.assign({"A match begins."});
        }

        _watched->FollowSomebodyAlive();
        // Taken only after the call above, which may have put a new client in place.
        auto& client = *_watched->client;
        for (auto& line : client.TakeNews())
            _news.push_back(std::move(line));
        while (_news.size() > NewsLines)
            _news.pop_front();

        auto size = TerminalSize::Now();
        // Leaves room for the news, the status and the legend: of 24 rows, 17 are for the map. A
        // tiny terminal still gets one.
        int rows = std::max(1, size.Rows - int(NewsLines) - 2);
        auto lines = DrawMap(client, _watched->match.Graph(), size.Columns, rows);
        lines.push_back(_watched->Describe());
        lines.push_back("@ player  F fighter  * item  # in the way  ~ zone  a-z actors  Ctrl-C: end");
        lines.insert(lines.end(), _news.begin(), _news.end());
        // A longer line would wrap and push the page beyond its last row. Shorter ones stay as
        // they are.
        for (auto& line : lines)
            line.resize(std::min(line.size(), std::size_t(size.Columns)));
        _page.Show(lines);
    }

private:
    Page _page;
    std::deque<std::string> _news;
    std::optional<Watched> _watched;
};

}

void PrintTicks(Client& client, int ticks)
{
    // time only starts with the second frame
    if (Clock::FrameNumber() == 0)
        Lib::Engine::RunFrame(0);
    for (int tick = 1; tick <= ticks; ++tick)
    {
        Lib::Engine::RunFrame(Clock::FixedStep());
        auto news = client.TakeNews();
        // Ticks without news are skipped, except the last. With news at ticks 10 and 40 of 150, it
        // prints at 10, 40 and 150.
        if (news.empty() && tick < ticks)
            continue;
        std::printf("%4d  %s\n", tick, client.Describe().c_str());
        for (auto& line : news)
            std::printf("      %s\n", line.c_str());
    }
}

int ShowMatches()
{
    OpenMap(UsualMap);
    if (!isatty(STDOUT_FILENO))
    {
        Watched watched;
        PrintTicks(*watched.client, 150);
        return 0;
    }

    LiveShow show;
    // The subscription points to the local show, which lives until RunLoop returns.
    Lib::Engine::Ticker(Clock::FixedStep()).Subscribe({&show, &LiveShow::Update});
    return Lib::Engine::RunLoop();
}

}
