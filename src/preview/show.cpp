#include "preview/show.h"

#include "engine/base/receiver.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/streams/timers.h"
#include "preview/client.h"
#include "preview/match.h"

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

constexpr int HumanCount = 10;
constexpr std::size_t NewsLines = 5;

struct TerminalSize
{
    int Columns = 80;
    int Rows = 24;

    static TerminalSize Now()
    {
        winsize size{};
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
    Page(const Page&) = delete;
    Page& operator=(const Page&) = delete;

    void Show(const std::vector<std::string>& lines)
    {
        std::string text = "\x1b[H";
        for (auto& line : lines)
            text += (&line == lines.data() ? "" : "\n") + line + "\x1b[K";
        Write(text + "\x1b[J");
    }

private:
    static void Write(const std::string& text)
    {
        std::fputs(text.c_str(), stdout);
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
        return sight.IsDead ? 'x' : char(std::tolower(sight.Name.front()));
    }
}

// The player stands in the middle. A letter is one unit wide and two high, as letters are.
std::vector<std::string> DrawMap(const Client& client, int columns, int rows)
{
    std::vector<std::string> map(std::size_t(rows), std::string(std::size_t(columns), ' '));
    auto* player = client.Player();
    if (!player)
        return map;

    auto corner = player->Position + Vector2(-columns / 2, rows / 2 * 2);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            if (client.DeathZone().Contains(corner + Vector2(column, -row * 2)))
                map[std::size_t(row)][std::size_t(column)] = '~';

    // in the order of Kind, so that the player hides what he stands on
    for (int kind = int(Kind::Count); kind-- > 0;)
        for (auto& [identity, sight] : client.Sights())
        {
            auto column = std::lround(sight.Position.x - corner.x);
            auto row = std::lround((corner.y - sight.Position.y) / 2);
            if (int(sight.Kind) == kind && column >= 0 && column < columns && row >= 0 && row < rows)
                map[std::size_t(row)][std::size_t(column)] = SignOf(sight);
        }
    return map;
}

// A match with the client of one of its players.
struct Watched
{
    Watched()
    {
        match.Fill();
        match.Connect(0, client);
    }

    std::unique_ptr<Model::BattleParameters> battle = AssignBattle("default", 0, HumanCount);
    Client client;
    Match match{*battle};
};

// Draws the match as often as it changes, and follows it with the next one.
class LiveShow final : public Lib::Engine::Receiver
{
public:
    void Update()
    {
        if (!_watched || _watched->match.IsOver())
        {
            _watched.reset();
            _watched.emplace();
            _news.assign({"A match begins."});
        }

        auto& client = _watched->client;
        for (auto& line : client.TakeNews())
            _news.push_back(std::move(line));
        while (_news.size() > NewsLines)
            _news.pop_front();

        auto size = TerminalSize::Now();
        int rows = std::max(1, size.Rows - int(NewsLines) - 2);
        auto lines = DrawMap(client, size.Columns, rows);
        lines.push_back(client.Describe());
        lines.push_back("@ player  F fighter  * item  ~ death zone  a-z actors by initial  Ctrl-C: end");
        lines.insert(lines.end(), _news.begin(), _news.end());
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
        if (news.empty() && tick < ticks)
            continue;
        std::printf("%4d  %s\n", tick, client.Describe().c_str());
        for (auto& line : news)
            std::printf("      %s\n", line.c_str());
    }
}

int ShowMatches()
{
    if (!isatty(STDOUT_FILENO))
    {
        Watched watched;
        PrintTicks(watched.client, 150);
        return 0;
    }

    LiveShow show;
    Lib::Engine::Ticker(Clock::FixedStep()).Subscribe({&show, &LiveShow::Update});
    return Lib::Engine::RunLoop();
}

}
