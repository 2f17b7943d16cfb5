#include "server/presence/battle_presence.h"

#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "net/meta/protocol/fleet_api.h"
#include "server/presence/player_teams.h"
#include "tests/support/headless/canned_fleet.h"
#include "tests/support/program_test.h"

#include <cmath>

namespace Mechanic::Presence::Impl::Client
{

using namespace Lib::Engine;
using namespace Api::Protocol::Message::HttpCalls;

namespace
{

const Guid Ann = Guid::Parse("00000000-0000-4000-8000-000000000001");

// One letter for each answer to a kind of request; the last one is given from then on.
//
//   o  ok, online      x  ok, offline     m  ok, with a match     n, 0  a match whose player has no id, or only zeros
//   f  failed          u  unreadable      a  unauthorized
Headless::CannedFleet::Answer AnswerOf(char letter)
{
    if (letter == 'u')
        return {200, "<html>"};
    if (letter == 'f' || letter == 'a')
        return {letter == 'f' ? 400 : 401, R"({ "error": 1 })"};

    // with the members of all results
    std::string status = letter == 'x' ? R"("status": "offline")" : R"("status": "online")";
    std::string result = status + R"(, "lootpoints": 25, "server": {)" + status + "}";
    const std::map<char, std::string> players{{'m', Ann.ToString()}, {'n', "?"}, {'0', Guid().ToString()}};
    if (const auto player = players.find(letter); player != players.end())
        result += R"(, "battle": { "uuid": "b", "players": [{ "uuid": ")" + player->second + "\" }] }";
    return {200, R"({ "error": 0, "result": {)" + result + "} }"};
}

struct Story
{
    std::map<std::string, std::string> Answers;
    // what the battle manager does in which second
    std::map<int, std::string> Deeds{};
    // the seconds between which requests wait
    std::pair<int, int> Away{};
};

// Tells each request in the second of its answer, and all that the link makes of the answers.
class Conversation final : public IPlayerPresenceHandler
{
public:
    explicit Conversation(Story story) : _story(std::move(story)) {}

    std::string Run(int seconds)
    {
        constexpr int framesPerSecond = 64;
        for (int frame = 0; frame < seconds * framesPerSecond && !IsQuitRequested(); ++frame)
        {
            RunFrame(1.0 / framesPerSecond);
            _second = frame / framesPerSecond;
            if (auto deed = _story.Deeds.extract(_second))
                Do(deed.mapped());
            _link.OnUpdate();
            if (_second < _story.Away.first || _second >= _story.Away.second)
                AnswerAll();
        }
        if (IsQuitRequested())
            Tell(Format("exit {0}", RunLoop()));
        return _told;
    }

private:
    void Do(const std::string& deed)
    {
        if (deed == "start")
            _link.BattleStart(29);
        else if (deed == "death")
            _link.PlayerFinish(Ann, 7, {});
        else
            _link.BattleFinish(deed == "finish");
        if (deed == "end")
            _link.Dispose();
    }

    void AnswerAll()
    {
        for (auto count = _meta.second->Waiting.size(); count > 0; --count)
        {
            auto& request = *_meta.second->Waiting.front();
            auto name = std::filesystem::path(request.RequestPath()).parent_path().filename().string();
            auto* finish = dynamic_cast<const BattleFinishRequest*>(&request);
            Tell(finish ? Format("finish {0}", finish->Reason) : name);

            auto& letters = _story.Answers.try_emplace(name, "o").first->second;
            _meta.second->AnswerFirst(AnswerOf(letters[0]));
            letters.erase(0, letters.size() > 1);
        }
    }

    void SetBattleMetaData(const std::string&, std::int32_t, const std::vector<PlayerData>&, const std::string&,
                           const std::vector<std::string>&) override
    {
        Tell("MATCH");
    }

    void SetPlayerReward(const Guid&, std::int32_t lootPoints, std::int32_t, std::int32_t) override
    {
        Tell(Format("REWARD {0}", lootPoints));
    }

    void Tell(const std::string& what) { _told += Format("{0}{1} {2}", _told.empty() ? "" : ", ", _second, what); }

    Story _story;
    int _second = 0;
    std::string _told;
    const decltype(Headless::QueuedRequests::MakeClient()) _meta = Headless::QueuedRequests::MakeClient();
    BattlePresence _link{std::nullopt, "sv", _meta.first, *this};
};

using Presence = ProgramTest;

}

TEST_F(Presence, AsksAndReportsInTime)
{
    const std::string matched = "0 startup, 3 presence, 3 MATCH, ";
    const struct
    {
        Story Happens;
        int Seconds;
        std::string Told;
    } cases[] = {
        // the way to a match
        {{{{"startup", "ffo"}, {"presence", "ofm"}}},
         22,
         "0 startup, 3 startup, 6 startup, 9 presence, 10 ping, 12 presence, 15 presence, 15 MATCH, 20 ping"},
        {{{{"presence", "m"}}, {}, {0, 25}}, 36, "25 startup, 25 ping, 28 presence, 28 MATCH, 35 ping"},
        {{{{"startup", "uo"}, {"presence", "m"}, {"ping", "f"}}},
         21,
         "0 startup, 10 ping, 10 startup, 13 presence, 13 MATCH, 20 ping"},
        {{{{"presence", "uanm"}, {"ping", "uao"}}},
         34,
         "0 startup, 3 presence, 10 ping, 13 presence, 20 ping, 23 presence, 30 ping, 33 presence, 33 MATCH"},
        {{{{"presence", "0m"}}}, 14, "0 startup, 3 presence, 10 ping, 13 presence, 13 MATCH"},

        // offline counts only after online, and a match is played to its end and reported
        {{{{"presence", "xox"}}}, 20, "0 startup, 3 presence, 6 startup, 9 presence, 10 ping, 12 presence, 12 exit 1"},
        {{{{"ping", "x"}}}, 20, "0 startup, 3 presence, 6 presence, 9 presence, 10 ping, 10 exit 1"},
        {{{{"presence", "mx"}, {"ping", "x"}}, {{14, "finish"}}, {14, 18}},
         20,
         matched + "10 ping, 18 finish Normal, 18 presence, 18 exit 1"},
        {{{{"presence", "mx"}, {"player_finish", "fo"}, {"ping", "x"}}, {{8, "death"}, {9, "finish"}}, {8, 10}},
         20,
         matched +
             "10 player_finish, 10 finish Normal, 10 ping, 11 player_finish, 11 REWARD 25, 12 presence, 12 exit 1"},

        // the start
        {{{{"presence", "m"}, {"start", "ffo"}}, {{4, "start"}}}, 9, matched + "4 start, 5 start, 6 start"},
        {{{{"presence", "mo"}, {"start", "f"}}, {{4, "start"}, {5, "finish"}}, {4, 6}},
         9,
         matched + "6 start, 6 finish Normal, 8 presence"},
        {{{}, {{1, "start"}}}, 9, "0 startup, 1 exit 1"},

        // rewards
        {{{{"presence", "m"}, {"player_finish", "fo"}}, {{4, "death"}}},
         10,
         matched + "4 player_finish, 5 player_finish, 5 REWARD 25"},
        {{{{"presence", "m"}}, {{4, "death"}}, {4, 8}}, 10, matched + "8 player_finish, 8 REWARD 25"},
        {{{{"presence", "m"}}, {{4, "death"}, {11, "finish"}}, {4, 30}},
         31,
         matched + "9 REWARD 0, 30 player_finish, 30 ping, 30 finish Normal, 30 presence, 30 MATCH"},

        // the end
        {{{{"presence", "m"}}, {{4, "last finish"}}},
         30,
         matched + "4 finish Shutdown, 10 ping, 19 shutdown, 19 exit 0"},
        {{{{"presence", "m"}, {"ping", "x"}}, {{4, "last finish"}}},
         30,
         matched + "4 finish Shutdown, 10 ping, 10 exit 0"},
        {{{{"presence", "m"}}, {{4, "last finish"}, {6, "end"}}}, 30, matched + "4 finish Shutdown"},
        {{{{"presence", "m"}}, {{4, "death"}, {5, "end"}}, {4, 6}}, 30, matched + "6 player_finish, 6 finish Shutdown"},
    };
    for (auto& c : cases)
    {
        ResetLoop();
        EXPECT_EQ(Conversation(c.Happens).Run(c.Seconds), c.Told);
    }
}

TEST_F(Presence, NumbersTeamsBySquads)
{
    const struct
    {
        // a digit names a player's squad, and - is none
        std::string_view Squads;
        int Capacity;
        std::vector<int> Teams;
    } cases[] = {
        {"---", 1, {0, 1, 2}},
        {"11", 1, {0, 1}},
        {"212", 3, {0, 1, 0}},
        {"-21", 2, {9, 0, 1}}, // he keeps what the meta server has sent
    };
    for (auto& c : cases)
    {
        std::vector<PlayerData> players(c.Squads.size());
        for (std::size_t i = 0; i < players.size(); ++i)
        {
            players[i].TeamId = 9;
            if (c.Squads[i] != '-')
                players[i].Squad = {Ann.ToString().replace(0, 1, 1, c.Squads[i]), c.Capacity};
        }
        EXPECT_EQ(PostProcessPlayerTeams(players), c.Capacity) << c.Squads;
        for (std::size_t i = 0; i < players.size(); ++i)
            EXPECT_EQ(players[i].TeamId, c.Teams[i]) << c.Squads << " " << i;
    }
}

}
