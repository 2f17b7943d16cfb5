#include "tests/programs/player/servers.h"

#include "config/app_settings/build_tag.h"
#include "core/basis/string_extension.h"
#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/nearest_names.h"
#include "engine/net/http_call.h"
#include "net/meta/http/http_request_dispatcher.h"
#include "tests/programs/player/player.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

namespace Walks
{

using namespace Lib::Engine;
using Path = std::filesystem::path;

namespace
{

constexpr auto loopback = "127.0.0.1";

// in seconds, for a busy machine
constexpr double startLimit = 60;
constexpr double stopLimit = 20;

void AddUnlessGiven(std::vector<std::string>& switches, const std::string& name, const std::string& value)
{
    if (std::ranges::find(switches, name) == switches.end())
        switches.insert(switches.end(), {name, value});
}

constexpr auto metaVariable = "PLAYER_META_SERVER", battleVariable = "PLAYER_BATTLE_SERVER";
constexpr std::string_view metaReadyText = "listening on ", battleReadyText = "[Server] Started at port",
                           announcedText = "A battle server is announced";

void AwaitServer(Player& player, const std::string& name, std::string_view readyText)
{
    player.WaitUntil(startLimit, [&]() -> Obstacle {
        if (player.Programs.LogOf(name).contains(readyText))
            return {};
        if (!player.Programs.IsRunning(name))
            Fail(name + " has ended before it was ready");
        return fmt::format("{} hasn't said \"{}\"", name, readyText);
    });
}

void StartServer(Player& player, const std::string& name, const char* variable, const Path& usualProgram,
                 std::vector<std::string> switches, std::string_view readyText)
{
    const char* standIn = std::getenv(variable);
    const Path program = standIn ? standIn : usualProgram;
    if (!Files::Exists(program))
        Fail("there is no program " + program.string());

    switches.insert(switches.begin(), program);
    player.Programs.Start(name, std::move(switches));
    AwaitServer(player, name, readyText);
}

std::ptrdiff_t CountAnnouncements(const Player& player)
{
    if (!player.Programs.IsRunning("meta"))
        return 0;
    return std::ranges::distance(std::views::split(player.Programs.LogOf("meta"), announcedText)) - 1;
}

// It loads its map before it asks for players, who don't wait for ever. Stand-ins never ask.
void AwaitAnnouncement(Player& player, std::ptrdiff_t earlierOnes)
{
    if (!player.Programs.IsRunning("meta") || std::getenv(metaVariable) || std::getenv(battleVariable))
        return;
    player.WaitUntil(startLimit, [&] {
        return CountAnnouncements(player) > earlierOnes ? "" : "the battle server hasn't been announced";
    });
}

HttpResponse Send(Player& player, HttpRequest request)
{
    const auto url = request.Url;
    auto result = std::make_shared<std::optional<HttpResult>>();
    SendHttp(std::move(request), [result](const HttpResult& arrived) { *result = arrived; });
    player.WaitUntil(startLimit, [&] { return *result ? Obstacle() : url + " hasn't answered"; });
    if ((*result)->State != HttpRequestState::Finished)
        Fail(url + " doesn't answer: " + (*result)->Failure);
    return (*result)->Response;
}

void TellCalendar(Player& player)
{
    const auto answer = PostToMetaServer(player, "internal/v1/test/clock",
                                         fmt::format(R"({{"shiftSeconds":{}}})", player.Setting.CalendarShift));
    if (answer.Status / 100 != 2)
        Fail(fmt::format("the meta server refuses to move its calendar: {} {}", answer.Status, answer.Body));
}

}

Path FixtureFile(const std::string& name)
{
    const Path file = name.contains('/') ? name : "tests/meta/" + name + ".json";
    if (!Files::Exists(file))
        throw FormatError("there is no fixture " + file.string());
    return file;
}

std::string DeviceGuidOf(const Path& fixture, const std::string& account)
{
    const auto content = ParseJson(Files::ReadText(fixture));
    const auto* accounts = content.Find("accounts");
    if (!accounts || !accounts->AsArray())
        throw FormatError(fixture.string() + " has no accounts");

    std::vector<std::string> names;
    for (auto& entry : *accounts->AsArray())
    {
        const auto *name = entry.Find("name"), *guid = entry.Find("deviceGuid");
        if (name && name->AsText() && guid && guid->AsText() && names.emplace_back(*name->AsText()) == account)
            return *guid->AsText();
    }
    throw FormatError(fixture.string() + " has no account " + QuotedWithNearest(account, names));
}

void StartMetaServer(Player& player, const Path& fixture, std::vector<std::string> switches)
{
    if (player.Setting.IsGuest)
        return;

    switches.push_back("--testing");
    AddUnlessGiven(switches, "--port", std::to_string(player.Setting.MetaPort()));
    AddUnlessGiven(switches, "--database", player.Programs.FolderOf("meta") / "accounts.db");
    if (!fixture.empty())
        AddUnlessGiven(switches, "--fixture", fixture);
    AddUnlessGiven(switches, "--patience", "300"); // a busy machine's battle server is slow
    StartServer(player, "meta", metaVariable, BuildFolder() / "meta_server", switches, metaReadyText);
    if (player.Setting.CalendarShift != 0)
        TellCalendar(player);
}

void StartBattleServer(Player& player, std::vector<std::string> switches)
{
    if (player.Setting.IsGuest)
        return;

    switches = GameSwitches(player, std::move(switches));
    AddUnlessGiven(switches, "--serverIp", loopback);
    AddUnlessGiven(switches, "--serverPort", std::to_string(player.Setting.BattlePort()));
    AddUnlessGiven(switches, "--serverRegion", "local");
    AddUnlessGiven(switches, "--metaApiAuthToken", player.Setting.ServerToken);
    const auto earlierOnes = CountAnnouncements(player);
    StartServer(player, "battle", battleVariable, BuildFolder() / "game", switches, battleReadyText);
    AwaitAnnouncement(player, earlierOnes);
}

void ChangeLine(Player& player, const std::string& trouble)
{
    constexpr auto day = 25 * 3600; // a login lasts 24 hours

    const auto& setting = player.Setting;
    if (!player.Programs.IsRunning("line"))
    {
        player.Programs.Start("line", {"tests/programs/line.py", std::to_string(setting.LinePort()),
                                       std::to_string(setting.MetaPort()), std::to_string(setting.BattlePort())});
        AwaitServer(player, "line", "listening");
    }
    const auto wish = Lib::Basis::ReplaceMulti(
        trouble, {{"$TROUBLE", setting.Trouble.empty() ? "fault=500" : setting.Trouble}, {" ", "&"}});
    if (wish.starts_with("expired"))
        return MoveCalendar(player, day);
    Send(player, {.Url = fmt::format("http://{}:{}/line?{}", loopback, setting.LinePort(), wish)});
}

void RestartServer(Player& player, const std::string& name)
{
    player.Programs.KillAndStartAgain(name);
    AwaitServer(player, name, name == "meta" ? metaReadyText : battleReadyText);
}

void StartSecondPlayer(Player& player, const Path& walk)
{
    const auto& first = player.Setting;
    Setting second;
    second.WalkFile = walk;
    second.OutFolder = first.OutFolder / walk.stem();
    second.UsesMouse = first.UsesMouse;
    second.IsGuest = true;
    second.Language = first.Language;
    second.CalendarShift = first.CalendarShift;
    second.Seed = first.Seed;
    second.FirstPort = first.FirstPort;
    second.ServerToken = first.ServerToken;

    const auto handedOn = fmt::format("{}={}", Setting::Variable, second.ToText());
    player.Programs.Start(walk.stem(), {OwnProgram(), walk}, {handedOn}).IsPlayer = true;
}

void StopProgram(Player& player, const std::string& name)
{
    player.Programs.AskToEnd(name);
    player.WaitUntil(stopLimit, [&] { return player.Programs.IsRunning(name) ? name + " still runs" : Obstacle(); });
}

std::vector<std::string> GameSwitches(const Player& player, std::vector<std::string> switches)
{
    const auto& setting = player.Setting;
    for (auto& word : switches)
        word = Lib::Basis::ReplaceMulti(word, {{"$META_PORT", std::to_string(setting.MetaPort())},
                                               {"$BATTLE_PORT", std::to_string(setting.BattlePort())},
                                               {"$SPARE_PORT", std::to_string(setting.SparePort())}});
    AddUnlessGiven(switches, "--metaIp", loopback);
    AddUnlessGiven(switches, "--metaPort", std::to_string(setting.MetaPort()));
    return switches;
}

HttpResponse PostToMetaServer(Player& player, const std::string& path, std::string body)
{
    return SendToMetaServer(player, HttpMethod::Post, path, player.Setting.ServerToken, std::move(body));
}

HttpResponse SendToMetaServer(Player& player, HttpMethod method, const std::string& path, const std::string& token,
                              std::string body)
{
    return Send(player, {.Method = method,
                         .Url = fmt::format("http://{}:{}/{}", loopback, player.Setting.MetaPort(), path),
                         .Headers = {{Lib::Net::Http::HttpRequestDispatcher::HEADER_AUTH_TOKEN, token},
                                     {Lib::Net::Http::HttpRequestDispatcher::HEADER_VERSION_TOKEN,
                                      App::Settings::BuildTag::GetTag()},
                                     {"Content-Type", "application/json"}},
                         .Body = std::move(body)});
}

void StopMetaServerAfter(Player& player, std::string_view partOfPath, int seconds)
{
    const auto answer = PostToMetaServer(player, "internal/v1/test/stop",
                                         fmt::format(R"({{"after":"{}","seconds":{}}})", partOfPath, seconds));
    if (answer.Status / 100 != 2)
        Fail("the meta server refuses to stop: " + answer.Body);
}

void MoveCalendar(Player& player, std::int64_t seconds)
{
    player.Setting.CalendarShift += seconds;
    player.Time.SetCalendarShift(player.Setting.CalendarShift);
    if (player.Programs.IsRunning("meta"))
        TellCalendar(player);
}

}
