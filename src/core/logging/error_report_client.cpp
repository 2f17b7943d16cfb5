#include "core/logging/error_report_client.h"

#include "core/basis/process_services.h"
#include "core/logging/debug_logger.h"
#include "engine/base/process.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"

namespace App::SentryIntegration
{

using namespace Lib::Engine;

static Ref<ErrorReportClient> instance;

Ref<ErrorReportClient> ErrorReportClient::Instance() { return instance; }

void ErrorReportClient::AddTo(SceneNode& node, std::string endpoint)
{
    instance = node.AddComponent<ErrorReportClient>();
    instance->_endpoint = std::move(endpoint);
}

void ErrorReportClient::Capture(std::string message, std::string userEmail) const
{
    if (Sender)
        Sender({_endpoint, std::move(message), std::move(userEmail)});
}

void ErrorReportClient::Describe(TypeBuilder<ErrorReportClient>& type) { type.Define<Component>({}); }

void SentrySdkAdderComponent::OnEnabled()
{
    if (Platform() == PlatformKind::Developer || ErrorReportClient::Instance())
        return;

    auto endpoint = Lib::Basis::ProcessServices::Instance().GetSentryUri();
    if (!endpoint)
        return Logging::DebugLogger::LogError("SENTRY", "Sentry SDK failed to start: no URI");

    ErrorReportClient::AddTo(Node(), std::move(*endpoint));
    KeepAcrossScenes(Node());
}

void SentrySdkAdderComponent::Describe(TypeBuilder<SentrySdkAdderComponent>& type) { type.Define<SceneBehaviour>({}); }

}
