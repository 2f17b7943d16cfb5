// Plays a script against the meta server, in the client's role, and prints what comes back:
//
//   meta_client SCRIPT [-disableMeta] [--metaIp IP] [--metaPort PORT] [--statisticsUri URI] [--sentryUri URI]
//
// Run it where content/ lies. A script has one step a line; "#" begins a remark, and {user} is the account's id.
//
//   services                  starts the meta services, or new ones; their requests, states and messages are printed
//   do COMMAND                what a screen would do, as tests/support/meta/commands.cpp lists it
//   idle                      waits until every request is answered
//   device GUID | new         who logs in; else this machine
//   login [NAME CLASS]        checks the version and logs in; a new account registers with these
//   call REQUEST [ID] [JSON]  sends the sample of that class, with this id in its path and these members changed, and
//                             prints the answer
//   poll SECONDS REQUEST TEXT calls it each second, until its answer holds the text
//   strict                    from now on every answer must be a success
//   remember NAME MEMBER      {NAME} is the first text of that member in the last answer, or the line expected since
//   fleet REQUEST [ID] [JSON] a battle server's call, with BATTLE_SERVER_AUTH_TOKEN; {build} is this build's tag
//   test ROUTE JSON           posts to a route of meta_server --testing, with that token
//   other call ...            a second player's; he keeps the tokens of his authorization
//   other connect             opens his socket, and joins the lobby
//   other push EVENT [JSON]   to the lobby; prints the reply
//   join TOPIC                from now on its events are printed
//   push TOPIC EVENT [JSON]   leaves once the topic is joined; the reply is printed when it comes
//   wait SECONDS
//   expect TEXT               waits until a line after the one expected last holds the text
//
// The exit code is 1 when something expected doesn't come or the version is too old, and 2 for a wrong script.

#include "config/app_settings/app_settings.h"
#include "config/app_settings/install_guid_provider.h"
#include "core/logging/debug_logger_setup.h"
#include "core/logging/error_report_client.h"
#include "engine/base/files.h"
#include "engine/base/process.h"
#include "engine/base/text.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/scene/scenes.h"
#include "importers.h"
#include "net/meta/http/response_report.h"
#include "net/meta/login/app_version_checker.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "start_up.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "telemetry/upload/statistics_auto_dispatch_behavior.h"
#include "tests/programs/meta_client/extra.h"
#include "tests/programs/meta_client/printed_topic.h"
#include "tests/support/meta/commands.h"
#include "tests/support/meta/meta_player.h"
#include "tests/support/sample_requests.h"

#include <cstdio>
#include <map>

namespace
{

using namespace Lib::Engine;
using namespace Lib::Net::Http;
using App::Settings::AppSettings;
using App::Statistics::Client::ClientStatisticsInitializer;

constexpr double ExpectSeconds = 300; // of a busy machine
constexpr double LastUploadSeconds = 5;

// The script is right, but the server does not play along.
struct Disappointment : Error
{
    using Error::Error;
};

std::string TakeWord(std::string& line)
{
    const auto end = std::min(line.find(' '), line.size());
    auto word = line.substr(0, end);
    line = Trim(line.substr(end));
    return word;
}

template <class Request, class Id>
void SetIfIs(HttpRequestBase& request, Id Request::* member, const std::string& id)
{
    auto* typed = dynamic_cast<Request*>(&request);
    if (!typed)
        return;
    if constexpr (std::is_same_v<Id, std::string>)
        typed->*member = id;
    else if constexpr (std::is_same_v<Id, Guid>)
        typed->*member = Guid::Parse(id);
    else
        (typed->*member).ProductGuid = Guid::Parse(id);
}

void SetPathId(HttpRequestBase& request, const std::string& id)
{
    using namespace Api::Protocol::Message::HttpCalls;
    [&](auto... members) {
        (SetIfIs(request, members, id), ...);
    }(&ViewPlayerRequest::Uuid, &OfferInfoRequest::OfferId, &OfferPurchaseRequest::Product,
      &LeaderboardInfoRequest::ClassName, &AcceptFriendRequest::RequestId, &RejectFriendRequest::RequestId,
      &RemoveFriendRequest::RequestId, &BattleStartRequest::BattleId, &BattleGetRequest::BattleId,
      &BattlePlayerFinishRequest::BattleId, &BattleFinishRequest::BattleId);
}

std::string TextOfMember(const std::string& json, const std::string& name)
{
    const auto key = '"' + name + "\":\"";
    const auto place = json.find(key);
    if (place == json.npos)
        throw Disappointment("There is no member " + name);
    const auto start = place + key.size();
    return json.substr(start, json.find('"', start) - start);
}

std::shared_ptr<const HttpRequestBase> MakeRequest(std::string members)
{
    const auto className = TakeWord(members);
    const auto id = members.starts_with('{') ? "" : TakeWord(members);
    for (auto& sample : SampleRequests())
    {
        auto& type = TypeOf(*sample);
        if (type.Name != className)
            continue;
        if (!id.empty())
            SetPathId(const_cast<HttpRequestBase&>(*sample), id);
        if (!members.empty())
            Api::Protocol::Message::JsonSerializers::ReadValue(
                const_cast<void*>(dynamic_cast<const void*>(sample.get())), *type.Type, ParseJson(members));
        return sample;
    }
    throw ArgumentError("There is no request " + className);
}

class Player final : public Api::IResponseListener
{
public:
    Player()
    {
        _meta.Client->AddListener(*this);
        _meta.Host.Recorded.Add({this, &Player::PrintRecord});
        if (auto* token = std::getenv("BATTLE_SERVER_AUTH_TOKEN"))
            _battleServer.Token = token;
    }

    Fiber Do(std::string line)
    {
        _words["{user}"] = _meta.Tokens->UserId().ToString();
        for (auto& [word, text] : _words)
            for (auto place = line.find(word); place != line.npos; place = line.find(word, place + text.size()))
                line.replace(place, word.size(), text);

        const auto step = TakeWord(line);
        if (step == "login")
        {
            const auto name = line.empty() ? "Ann" : TakeWord(line);
            co_await CheckVersion();
            co_await LogIn(name, line.empty() ? "melee" : line);
        }
        else if (step == "services")
            StartServices();
        else if (step == "do")
            Mechanic::Meta::Testing::RunCommand(Deref(_meta.Services), line);
        else if (step == "idle")
            co_await Until([&] { return _meta.IsIdle(); });
        else if (step == "call")
            co_await Call(MakeRequest(line));
        else if (step == "poll")
            co_await Poll(line);
        else if (step == "device")
            _device = line == "new" ? Guid::New() : Guid::Parse(line);
        else if (step == "strict")
            _isStrict = true;
        else if (step == "remember")
        {
            const auto name = TakeWord(line);
            _words['{' + name + '}'] = TextOfMember(_lastSeen, line);
        }
        else if (step == "fleet")
            co_await CallAs(_battleServer, MakeRequest(line));
        else if (step == "test")
        {
            const auto route = TakeWord(line);
            co_await _battleServer.Send(HttpMethod::Post, "internal/v1/test/" + route, line);
            TakeAnswer(_battleServer.Answer.Status, Format("test {0} {1}", route, _battleServer.Answer.Status));
        }
        else if (step == "other")
            co_await DoAsOther(line);
        else if (step == "join")
            Join(line);
        else if (step == "push")
            Push(line);
        else if (step == "wait")
            co_await RealSeconds(ParseFloat<double>(line));
        else if (step == "expect")
            co_await Expect(line);
        else
            throw ArgumentError("There is no step " + step);
    }

    void HandleServerEvent(const std::shared_ptr<const ServerResponseBase>& event) override
    {
        if (_awaited && event->Request == _awaited)
            _answer = event;
    }

    void HandleConnectionUpdate() override {}

private:
    Fiber CheckVersion()
    {
        auto isAccepted = std::make_shared<std::optional<bool>>();
        AppVersionChecker checker(_meta.Client);
        checker.OnVersionConfirmed.Add([isAccepted] { *isAccepted = true; });
        checker.OnOldVersionDetected.Add([isAccepted] { *isAccepted = false; });
        checker.Init();
        co_await Until([&] { return isAccepted->has_value(); });
        if (!**isAccepted)
            throw Disappointment("This version is too old.");
    }

    Fiber LogIn(std::string name, std::string startClass)
    {
        _meta.StartLogin(_device, name, startClass);
        co_await Until([&] { return _meta.IsLoggedIn(); });
        _hasLoggedIn = true;
        Print(Format("logged in as {0}", _meta.Tokens->UserId()));
    }

    void StartServices()
    {
        if (!_meta.Services && !LoadGameConfigs())
            throw InvalidOperationError("The services need the game's configs.");
        _meta.StartServices();
    }

    Fiber Call(std::shared_ptr<const HttpRequestBase> request)
    {
        const auto name = TypeOf(*request).Name;
        _awaited = request;
        _answer = nullptr;
        if (!_meta.Client->Call(request))
        {
            Print(Format("refused {0}", name));
            co_return;
        }
        co_await Until([&] { return _answer != nullptr; });
        PrintAnswer(*_answer);

        // the answer to a pre-registration begins the login anew
        co_await Until([&] { return !_hasLoggedIn || _meta.IsLoggedIn(); });
    }

    Fiber Poll(std::string line)
    {
        const double end = Clock::RealNow() + ParseFloat<double>(TakeWord(line));
        const auto request = MakeRequest(TakeWord(line));
        for (co_await Call(request); !_lastSeen.contains(line); co_await Call(request))
        {
            if (Clock::RealNow() > end)
                throw Disappointment("This did not come: " + line);
            co_await RealSeconds(1);
        }
    }

    Fiber CallAs(Extra& extra, std::shared_ptr<const HttpRequestBase> request)
    {
        co_await extra.Send(request->RequestMethod(), request->RequestPath(), JsonBodySerializer::WriteBody(*request));
        const auto answer = JsonBodySerializer::DecodeResponse(request, extra.Answer.Status, extra.Answer.Body);
        if (auto* login = dynamic_cast<Api::Protocol::Message::HttpResponse::AuthorizationResponse*>(answer.get()))
        {
            extra.Token = login->GetResult().Token;
            _otherSocketToken = login->GetResult().SocketToken;
        }
        PrintAnswer(*answer);
    }

    Fiber DoAsOther(std::string line)
    {
        const auto step = TakeWord(line);
        if (step == "call")
        {
            co_await CallAs(_other, MakeRequest(line));
            co_return;
        }

        _otherReply.clear();
        if (step == "connect")
        {
            _other.Connect(_otherSocketToken);
            _other.Socket().Received.Add({this, &Player::HearOtherReply});
        }
        else
        {
            const auto event = TakeWord(line);
            _other.Push(event, ParseJson(line.empty() ? "{}" : line));
        }
        co_await Until(
            [&, end = Clock::RealNow() + ExpectSeconds] { return !_otherReply.empty() || Clock::RealNow() > end; });
        TakeAnswer(_otherReply.contains(R"("status":"ok")") ? 200 : 400, "other " + _otherReply);
    }

    void HearOtherReply(const std::string& text) { _otherReply = text; }

    void PrintAnswer(const ServerResponseBase& answer)
    {
        auto record = Api::Protocol::Message::JsonSerializers::WriteRecord(answer);
        TakeAnswer(answer.StatusCode,
                   Format("answer {0} {1} {2} {3}", TypeOf(*answer.Request).Name, answer.StatusCode,
                          TypeOf(answer).Name, WithoutSecrets(WriteJson(record, JsonLayout::Compact))));
    }

    void TakeAnswer(int status, const std::string& line)
    {
        Print(line);
        _lastSeen = line;
        if (_isStrict && status / 100 != 2)
            throw Disappointment("This is no success.");
    }

    void Join(const std::string& name)
    {
        auto& topic = _topics[name];
        topic =
            std::make_unique<PrintedTopic>(_meta.Channels.Client(), name, PrintedTopic::Printer(this, &Player::Print));
        topic->Join();
    }

    void Push(std::string line)
    {
        const auto topic = _topics.find(TakeWord(line));
        const auto event = TakeWord(line);
        const auto payload = ParseJson(line.empty() ? "{}" : line);
        if (topic == _topics.end() || !payload.AsObject())
            throw ArgumentError("A push needs a topic that was joined, and an object.");
        topic->second->Push(event, *payload.AsObject());
    }

    Fiber Expect(std::string text)
    {
        for (const double end = Clock::UnscaledNow() + ExpectSeconds; Clock::UnscaledNow() < end; co_await NextFrame())
            while (_expected < _printed.size())
                if ((_lastSeen = _printed[_expected++]).contains(text))
                    co_return;
        throw Disappointment("This did not come: " + text);
    }

    // a script that makes its own calls knows them
    void PrintRecord(const std::string& line)
    {
        if (_meta.Services || !line.starts_with("request "))
            Print(line);
    }

    void Print(const std::string& line)
    {
        std::puts(line.c_str());
        std::fflush(stdout);
        _printed.push_back(line);
    }

    Mechanic::Meta::Testing::MetaPlayer _meta;
    bool _hasLoggedIn = false;
    Guid _device = App::Settings::InstallGuidProvider::GetInstallGuid();

    Extra _battleServer, _other;
    std::string _otherSocketToken, _otherReply;

    std::map<std::string, std::string> _words{{"{build}", App::Settings::BuildTag::GetTag()}};
    std::string _lastSeen;
    bool _isStrict = false;

    std::shared_ptr<const HttpRequestBase> _awaited;
    std::shared_ptr<const ServerResponseBase> _answer;

    std::map<std::string, std::unique_ptr<PrintedTopic>> _topics;

    std::vector<std::string> _printed;
    std::size_t _expected = 0; // so many lines were looked at
};

Fiber UploadLastEvents()
{
    auto& uploader = ClientStatisticsInitializer::Instance().Dispatcher();
    for (const double end = Clock::UnscaledNow() + LastUploadSeconds; Clock::UnscaledNow() < end; co_await NextFrame())
    {
        if (uploader.EventsPending() <= 0 && !uploader.DispatchInProgress())
            break;
        uploader.Emitter()->Flush();
    }
}

Fiber Play(std::string path)
{
    int number = 0;
    try
    {
        Player player;
        for (const auto script = Files::ReadText(path); auto line : Split(script, '\n'))
        {
            ++number;
            if (!Trim(line).empty() && !Trim(line).starts_with('#'))
                co_await player.Do(std::string(Trim(line)));
        }
        co_await UploadLastEvents();
        RequestQuit();
    }
    catch (const Error& error)
    {
        std::fprintf(stderr, "%s:%d: %s\n", path.c_str(), number, error.what());
        RequestQuit(dynamic_cast<const Disappointment*>(&error) ? 1 : 2);
    }
}

struct NoCrashNotes final : LogHandler
{
    void LogFormat(LogType, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override {}
    void LogException(const std::exception_ptr&, const ILogContext*) override {}
};

// What the client's first scene holds.
void StartReports()
{
    Lib::Basis::ProcessServices::Instance().MakeCrashlyticsLogHandler = [] { return std::make_shared<NoCrashNotes>(); };
    Logging::DebugLoggerSetup::SetupLogging();
    if (AppSettings::GetSentryUri())
        MakeNode("ErrorReports").AddComponent<App::SentryIntegration::SentrySdkAdderComponent>();
    MakeNode("Statistics").AddComponent<ClientStatisticsInitializer>();
}

}

int main(int count, char** arguments)
{
    if (count < 2)
    {
        std::fputs("usage: meta_client SCRIPT [options]\n", stderr);
        return 2;
    }

    char option[] = "--mode", role[] = "clientOnly";
    std::vector<char*> asClient(arguments, arguments + count);
    asClient.insert(asClient.end(), {option, role});
    StartProgram(static_cast<int>(asClient.size()), asClient.data());
    StartGameContent("content");

    QuitOnSignals(); // the script may call before the loop runs
    StartReports();
    StartFiber(ProcessHost(), Play(arguments[1]));
    return RunLoop();
}
