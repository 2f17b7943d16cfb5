/*
 * Starts crash reporting in a client's process, and carries notes and log entries into it.
 * FirebaseInitializer has the service check its dependencies, and publishes it through
 * ReadyService only if they are available. The collector holds its notes until that result is
 * known, while the log handler skips entries that come earlier.
 */
#include "app/reporting/crash_reporting.h"

#include "config/app_settings/app_settings.h"
#include "config/app_settings/install_guid_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/loop/waits.h"

#include <csignal>
#include <mutex>

namespace App::Reporting
{

using namespace Lib::Engine;
using Logging::DebugLogger;
using Settings::AppSettings;

void CrashlyticsDataCollector::SetUserId(std::string userId)
{
    Tell([userId](auto& service) { service.SetUserId(userId); });
}

void CrashlyticsDataCollector::SetInstallId(Guid installId)
{
    Tell([installId](auto& service) { service.SetCustomKey(KEY_INSTALL_ID, installId.ToString()); });
}

void CrashlyticsDataCollector::Log(std::string text)
{
    Tell([text](auto& service) { service.Log(text); });
}

void CrashlyticsDataCollector::Tell(Note note)
{
    // The optional has three states: empty before the start, when notes wait; holding null after a
    // failure, when they are dropped; holding a service, when they go straight to it.
    if (!_service)
        _waitingNotes.push_back(std::move(note));
    else if (*_service)
        note(**_service);
}

void CrashlyticsDataCollector::OnServiceStarted(std::shared_ptr<ICrashReporting> service)
{
    // Set before the notes are replayed, or Tell would put them back among the waiting ones.
    _service = std::move(service);
    for (auto& note : std::exchange(_waitingNotes, {}))
        Tell(std::move(note));
}

// the log's threads read it
static std::mutex readyServiceLock;
static std::shared_ptr<ICrashReporting> readyService;

static void SetReadyService(std::shared_ptr<ICrashReporting> service)
{
    std::lock_guard lock(readyServiceLock);
    // The swap leaves the old service in the parameter, which is released after the lock, so its
    // destructor doesn't run while the lock is held.
    readyService.swap(service);
}

// Returns a copy, which keeps the service alive for the caller even if it is withdrawn meanwhile.
std::shared_ptr<ICrashReporting> FirebaseInitializer::ReadyService()
{
    std::lock_guard lock(readyServiceLock);
    return readyService;
}

static bool HasCrashReporting() { return ICrashReporting::Current() && AppSettings::ShouldRunClient(); }

void FirebaseInitializer::OnCreated()
{
    EngineSingleton::OnCreated();
    // The service hasn't started yet, so this note waits, ahead of those made later.
    if (HasCrashReporting())
        CrashlyticsData.SetInstallId(Settings::InstallGuidProvider::GetInstallGuid());
}

void FirebaseInitializer::OnStarted()
{
    // Null stands for a failed start, and frees the collector from its waiting notes.
    if (!HasCrashReporting())
        return CrashlyticsData.OnServiceStarted(nullptr);

    auto& service = *ICrashReporting::Current();
    service.SetLogLevel(_logLevel);
    service.CheckAndFixDependencies({this, &FirebaseInitializer::OnDependenciesChecked});
}

void FirebaseInitializer::OnDependenciesChecked(const ICrashReporting::Status& status)
{
    if (status.IsAvailable)
        SetReadyService(ICrashReporting::Current());
    else
        DebugLogger::LogError("FirebaseInitializer",
                              Format("Could not resolve all Firebase dependencies: {0}", status.Name));
    // After a failed check ReadyService gives null, so the notes are dropped here as well.
    CrashlyticsData.OnServiceStarted(ReadyService());
}

void FirebaseInitializer::OnDestroyed()
{
    EngineSingleton::OnDestroyed();
    // From here on the log handler finds no service and skips its entries.
    SetReadyService(nullptr);
}

void FirebaseInitializer::Describe(TypeBuilder<FirebaseInitializer>& type)
{
    type.Define<SceneBehaviour>({FIELD(_logLevel)});
}

void CrashlyticsLogHandler::LogFormat(LogType type, const ILogContext*, std::string_view format,
                                      const std::vector<FormatArgument>& arguments)
{
    // Asked anew for each entry, and held in a local pointer so that it outlasts the call.
    if (auto service = FirebaseInitializer::ReadyService())
        service->Log(Format("{0}: {1}", LogTypeName(type), EntryText(format, arguments)));
}

void CrashlyticsLogHandler::LogException(const std::exception_ptr& error, const ILogContext*)
{
    if (auto service = FirebaseInitializer::ReadyService())
        service->LogException(error);
}

void CrashlyticsTestBehaviour::Crash() { std::raise(SIGSEGV); }
void CrashlyticsTestBehaviour::OnStarted() { StartFiber(*this, Provoke()); }

Fiber CrashlyticsTestBehaviour::Provoke()
{
    co_await RealSeconds(_waitTime);
    FirebaseInitializer::Instance().CrashlyticsData.Log(_tag + ": Test Log Manually!");
    Logging::ObjectExtensions::LogError(*this, _tag + ": Test error.");

    // Decides how the test ends: with the flag set the signal is raised first, otherwise the fiber
    // ends with the exception.
    if (_crash)
        Crash();
    throw Error(_tag + ": Exception");
}

void CrashlyticsTestBehaviour::Describe(TypeBuilder<CrashlyticsTestBehaviour>& type)
{
    type.Define<SceneBehaviour>({FIELD(_waitTime), FIELD(_tag), FIELD(_crash)});
    type.Operations({OPERATION(Crash)});
}

}
