#pragma once

// What the game tells the device's crash reporting. On a device without one all of it does nothing, silently.

#include "engine/base/engine_log.h"
#include "engine/base/guid.h"
#include "engine/device/reporting_services.h"
#include "engine/loop/fiber.h"
#include "engine_support/scene/engine_singleton.h"

#include <functional>

namespace App::Reporting
{

// Notes for the reports. They wait, in their order, until the service has started; if it can't, they are dropped.
class CrashlyticsDataCollector
{
public:
    static constexpr const char* KEY_INSTALL_ID = "install_id";

    void SetUserId(std::string userId);
    void SetInstallId(Lib::Engine::Guid installId);
    void Log(std::string text);

    // none: it has failed
    void OnServiceStarted(std::shared_ptr<Lib::Engine::ICrashReporting> service);

private:
    using Note = std::function<void(Lib::Engine::ICrashReporting&)>;

    void Tell(Note note);

    std::optional<std::shared_ptr<Lib::Engine::ICrashReporting>> _service;
    std::vector<Note> _waitingNotes;
};

// Starts the service, once in a client's process.
class FirebaseInitializer final : public Lib::Engine::EngineSingleton<FirebaseInitializer>
{
public:
    CrashlyticsDataCollector CrashlyticsData;

    static bool AllowAutoCreate() { return true; }

    // Callable from any thread. None unless it is ready.
    static std::shared_ptr<Lib::Engine::ICrashReporting> ReadyService();
    bool IsReady() const { return ReadyService() != nullptr; }

    static void Describe(Lib::Engine::TypeBuilder<FirebaseInitializer>& type);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    void OnDependenciesChecked(const Lib::Engine::ICrashReporting::Status& status);

    Lib::Engine::ICrashReporting::LogLevel _logLevel = Lib::Engine::ICrashReporting::LogLevel::Warning;
};

// Copies the log into the reports, from the moment when the service is ready.
class CrashlyticsLogHandler final : public Lib::Engine::LogHandler
{
public:
    void LogFormat(Lib::Engine::LogType type, const Lib::Engine::ILogContext* context, std::string_view format,
                   const std::vector<Lib::Engine::FormatArgument>& arguments) override;
    void LogException(const std::exception_ptr& error, const Lib::Engine::ILogContext* context) override;
};

// For developers: after a while it provokes a note, an error, and an exception or a crash.
class CrashlyticsTestBehaviour final : public Lib::Engine::SceneBehaviour
{
public:
    void Crash();

    static void Describe(Lib::Engine::TypeBuilder<CrashlyticsTestBehaviour>& type);

private:
    void OnStarted() override;
    Lib::Engine::Fiber Provoke();

    float _waitTime = 10; // real seconds
    std::string _tag = "Test";
    bool _crash = false;
};

}
