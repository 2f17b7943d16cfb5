#pragma once

#include "engine/scene/scene_behaviour.h"

#include <functional>
#include <string>

namespace App::SentryIntegration
{

struct ErrorReport
{
    std::string Endpoint;
    std::string Message;

    // The service's only attribute of a user. It holds the id of this installation.
    std::string UserEmail;
};

// Hands reports to the error-reporting service. While no node has this component, nothing is reported.
class ErrorReportClient final : public Lib::Engine::Component
{
public:
    // The one way out; the HTTP client puts itself here, and until then reports are dropped. What fails there must be
    // noted on standard error, because a logged error would be the next report.
    static inline std::function<void(const ErrorReport&)> Sender;

    // none when there is no client
    static Lib::Engine::Ref<ErrorReportClient> Instance();

    // Makes the client of this process.
    static void AddTo(Lib::Engine::SceneNode& node, std::string endpoint);

    void Capture(std::string message, std::string userEmail) const;

    static void Describe(Lib::Engine::TypeBuilder<ErrorReportClient>& type);

private:
    std::string _endpoint;
};

// Starts error reports with the first scene, on a root node of it. Developers' runs send none.
class SentrySdkAdderComponent final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<SentrySdkAdderComponent>& type);

private:
    void OnEnabled() override;
};

}
