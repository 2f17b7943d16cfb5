#include "telemetry/upload/statistics_auto_dispatch_behavior.h"

#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <cctype>

namespace App::Statistics
{

using namespace Lib::Engine;
using namespace Lib::Net::Statistics;

namespace
{

// a scheme, "://" and a host
bool IsAbsoluteUri(std::string_view text)
{
    const auto schemeEnd = text.find("://");
    if (schemeEnd == 0 || schemeEnd == std::string_view::npos)
        return false;
    const auto rest = text.substr(schemeEnd + 3);
    return std::ranges::all_of(text.substr(0, schemeEnd), [](unsigned char c) { return std::isalpha(c); }) &&
           !rest.empty() && !rest.starts_with('/');
}

}

void StatisticsAutoDispatchBehavior::Initialize(const Mechanic::Battle::Impl::Shared::Configs::StatisticsConfig& config,
                                                std::string_view endpointUriOverride)
{
    DisposeDispatcher();
    auto endpoint = Trim(endpointUriOverride);
    if (endpoint.empty())
        endpoint = Trim(config.EndpointUri);
    if (IsAbsoluteUri(endpoint))
        _dispatcher = std::make_shared<StatisticsAutoDispatcher>(std::string(endpoint), config.MaxEventBatchSize,
                                                                 config.DispatchDelay);
}

std::shared_ptr<IStatisticsEventEmitter> StatisticsAutoDispatchBehavior::Emitter() const
{
    return _dispatcher ? _dispatcher : DummyStatisticsEventEmitter::Default();
}

void StatisticsAutoDispatchBehavior::OnUpdate()
{
    if (_dispatcher)
        _dispatcher->Update();
}

void StatisticsAutoDispatchBehavior::DisposeDispatcher()
{
    if (auto dispatcher = std::exchange(_dispatcher, nullptr))
        dispatcher->Dispose();
}

void StatisticsAutoDispatchBehavior::Describe(TypeBuilder<StatisticsAutoDispatchBehavior>& type)
{
    type.Define<SceneBehaviour>({});
}

}
