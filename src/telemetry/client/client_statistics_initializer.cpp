#include "telemetry/client/client_statistics_initializer.h"

#include "config/app_settings/app_settings.h"
#include "config/app_settings/install_guid_provider.h"
#include "engine/net/http_call.h"
#include "net/meta/protocol/record_json.h"
#include "net/meta/protocol/start_up_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/upload/statistics_auto_dispatch_behavior.h"

namespace App::Statistics::Client
{

using namespace Lib::Engine;
using Action = Lib::Basis::DebugEvent::ActionType;
using Lib::Basis::ProcessServices;
using Settings::AppSettings;

namespace
{

std::string RegionOf(const HttpResult& result)
{
    using namespace Api::Protocol::Message::JsonSerializers;
    using Api::Protocol::Message::HttpResponse::GetRegionResponse;
    constexpr auto unknown = "??";

    if (result.State != HttpRequestState::Finished || result.Response.Status != 200)
        return unknown;
    try
    {
        const auto response = ReadRecord<GetRegionResponse>(ParseMessage(result.Response.Body));
        return response.Result ? response.Result->Region : unknown;
    }
    catch (const SerializationError&)
    {
        return unknown;
    }
}

void SendIfCollected(Action action, const std::string& message, bool flush)
{
    if (auto* facade = ClientStatisticsInitializer::FindFacade())
        facade->SendDebugEvent(action, message.empty() ? std::nullopt : std::optional(message), flush);
}

void ReportAuthorized()
{
    if (auto* facade = ClientStatisticsInitializer::FindFacade())
        facade->Authorized();
}

}

ClientStatisticsInitializer::ClientStatisticsInitializer() = default;
ClientStatisticsInitializer::~ClientStatisticsInitializer() = default;

StatisticsAutoDispatchBehavior& ClientStatisticsInitializer::Dispatcher() const { return *_dispatcher; }

ClientStatisticsEmitterFacade* ClientStatisticsInitializer::FindFacade()
{
    return InstanceExists() ? Instance()._facade.get() : nullptr;
}

void ClientStatisticsInitializer::SendDebugEvent(std::string_view, Action action, const std::string& message)
{
    SendIfCollected(action, message, true);
}

void ClientStatisticsInitializer::OnCreated()
{
    if (!AppSettings::ShouldRunClient())
        return Destroy(*this);

    EngineSingleton::OnCreated();
    Init();
    OnInitialized();
}

void ClientStatisticsInitializer::OnDestroyed()
{
    // one that never came to work takes nothing from the one that does
    if (!_facade)
        return;
    ProcessServices::Instance().SendDebugEvent = nullptr;
    ProcessServices::Instance().ReportAuthorized = nullptr;
    EngineSingleton::OnDestroyed();
}

void ClientStatisticsInitializer::Init()
{
    if (!_dispatcher)
        _dispatcher = Node().AddComponent<StatisticsAutoDispatchBehavior>();
    if (!_frameAccumulator)
        _frameAccumulator = Node().AddComponent<FrameStatsAccumulationBehaviour>();

    _dispatcher->Initialize(_config, AppSettings::GetStatisticsServerUriOverride());
    _facade = std::make_unique<ClientStatisticsEmitterFacade>(_dispatcher->Emitter(),
                                                              Settings::InstallGuidProvider::GetInstallGuid(),
                                                              Guid::New(), _frameAccumulator, ClientLocalStatistics());
    ProcessServices::Instance().SendDebugEvent = &SendIfCollected;
    ProcessServices::Instance().ReportAuthorized = &ReportAuthorized;
    GetRegion();
}

void ClientStatisticsInitializer::OnInitialized()
{
    if (!_facade->LocalStatistics.IsInstalled())
    {
        _facade->Installed();
        _facade->SendDebugEvent(Action::Installed, {}, true);
        _facade->LocalStatistics.SetIsInstalled(true);
    }
    _facade->SendDebugEvent(Action::Launched, {}, true);
}

// Past the meta client's queue, which doesn't exist yet and would resend it for ever.
void ClientStatisticsInitializer::GetRegion()
{
    if (!AppSettings::ShouldEnableMeta())
        return;
    const auto server = AppSettings::GetMetaServerCredentials();
    const Api::Protocol::Message::HttpCalls::GetRegionRequest request;
    SendHttp({.Method = request.RequestMethod(),
              .Url = Format("http://{0}:{1}/", server.Address, server.Port) + request.RequestPath()},
             {this, &ClientStatisticsInitializer::OnRegionAnswered});
}

void ClientStatisticsInitializer::OnRegionAnswered(const HttpResult& result)
{
    _facade->SendDebugEvent(Action::GotRegion, RegionOf(result), true);
}

void ClientStatisticsInitializer::Describe(TypeBuilder<ClientStatisticsInitializer>& type)
{
    type.Define<SceneBehaviour>({FIELD(_dispatcher), FIELD(_frameAccumulator), FIELD(_config)});
}

}
