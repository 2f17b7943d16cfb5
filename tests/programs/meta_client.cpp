// Plays a script against the meta server, in the client's role, and prints what comes back:
//
//   meta_client SCRIPT [-disableMeta] [--metaIp IP] [--metaPort PORT] [--statisticsUri URI] [--sentryUri URI]
//
// Run it where content/ lies. A script has one step a line; "#" begins a remark, and {user} is the account's id.
//
//   services                  starts the meta services, or new ones; their requests, states and messages are printed
//   do COMMAND                what a screen would do, as tests/support/meta/commands.cpp lists it
//   idle                      waits until every request is answered
//   login [NAME CLASS]        checks the version and logs in; a new account registers with these
//   call REQUEST [JSON]       sends the sample of that class, with these members changed, and prints the answer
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
#include "net/meta/http/response_report.h"
#include "net/meta/login/app_version_checker.h"
#include "start_up.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "telemetry/upload/statistics_auto_dispatch_behavior.h"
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

constexpr double ExpectSeconds = 30;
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

std::shared_ptr<const HttpRequestBase> MakeRequest(const std::string& className, const std::string& members)
{
    for (auto& sample : SampleRequests())
    {
        auto& type = TypeOf(*sample);
        if (type.Name != className)
            continue;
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
    }

    Fiber Do(std::string line)
    {
        for (auto place = line.find("{user}"); place != line.npos; place = line.find("{user}"))
            line.replace(place, 6, _meta.Tokens->UserId().ToString());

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
        {
            const auto className = TakeWord(line);
            co_await Call(MakeRequest(className, line));
        }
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
        _meta.StartLogin(App::Settings::InstallGuidProvider::GetInstallGuid(), name, startClass);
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
        auto record = Api::Protocol::Message::JsonSerializers::WriteRecord(*_answer);
        Print(Format("answer {0} {1} {2} {3}", name, _answer->StatusCode, TypeOf(*_answer).Name,
                     WithoutSecrets(WriteJson(record, JsonLayout::Compact))));

        // the answer to a pre-registration begins the login anew
        co_await Until([&] { return !_hasLoggedIn || _meta.IsLoggedIn(); });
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
                if (_printed[_expected++].contains(text))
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

    StartReports();
    StartFiber(ProcessHost(), Play(arguments[1]));
    return RunLoop();
}
