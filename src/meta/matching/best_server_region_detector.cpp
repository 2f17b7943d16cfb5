#include "meta/matching/best_server_region_detector.h"

#include "config/app_settings/app_settings.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/application.h"
#include "net/meta/offline/meta_client_factory.h"
#include "net/meta/protocol/start_up_api.h"

namespace Mechanic::Matching::Impl::Client
{

using namespace Lib::Engine;
using namespace Meta;
using App::Settings::AppSettings;

static std::unique_ptr<BestServerRegionDetector> TheDetector;

BestServerRegionDetector& BestServerRegionDetector::Instance()
{
    if (!TheDetector)
    {
        const auto server = AppSettings::GetMetaServerCredentials();
        TheDetector = std::make_unique<BestServerRegionDetector>(
            Api::Protocol::Http::MetaClientFactory::CreateDispatcherBySettings(server.Address, server.Port));
        if (!Quitting().Contains(&Reset))
            Quitting().Add(&Reset);
    }
    return *TheDetector;
}

void BestServerRegionDetector::Reset()
{
    if (auto detector = std::move(TheDetector))
        detector->Dispose();
}

void BestServerRegionDetector::ResetUnlessMeasuring()
{
    if (TheDetector && !TheDetector->_hasRegions)
        Reset();
}

BestServerRegionDetector::BestServerRegionDetector(std::unique_ptr<Lib::Net::Http::IHttpRequestDispatcher> dispatcher)
    : _dispatcher(std::move(dispatcher))
{
    _dispatcher->OnResponseReceived.Add({this, &BestServerRegionDetector::HandleResponse});
    _serverPinger.PingCompleted.Add({this, &BestServerRegionDetector::HandlePingCompleted});
}

Stream<RegionPings> BestServerRegionDetector::PingResults()
{
    return _pingResults.OnSubscribe({this, &BestServerRegionDetector::PingServers});
}

Stream<std::optional<std::string>> BestServerRegionDetector::BestRegion()
{
    return PingResults().Map([](const RegionPings& pings) {
        const auto best = std::ranges::min_element(pings, {}, &RegionPings::Entry::Value);
        return best == pings.end() ? std::nullopt : std::optional(best->Key);
    });
}

void BestServerRegionDetector::PingServers()
{
    if (!std::exchange(_requested, true))
        RequestServers();
}

void BestServerRegionDetector::Dispose()
{
    StopReceiving();
    _repeat.Cancel();
    _serverPinger.Dispose();
    _dispatcher->Dispose();
}

void BestServerRegionDetector::RequestServers() { _dispatcher->Send(std::make_shared<Calls::ServersRequest>(), ""); }

void BestServerRegionDetector::HandleResponse(const std::shared_ptr<const Lib::Net::Http::HttpRequestBase>&,
                                              const std::shared_ptr<const Response>& response)
{
    if (auto* servers = ResultOf<Responses::ServersResponse>(*response))
    {
        _hasRegions = true;
        _serverPinger.StartPing(*servers);
    }
    else
        _repeat.AfterRealTime(REPEAT_SECONDS, {this, &BestServerRegionDetector::RequestServers});
}

void BestServerRegionDetectorStart::Describe(TypeBuilder<BestServerRegionDetectorStart>& type)
{
    type.Define<SceneBehaviour>({});
}

void BestServerRegionDetectorStart::OnStarted()
{
    if (AppSettings::ShouldRunClient())
        BestServerRegionDetector::Instance().PingServers();
}

}
