#pragma once

// Outside services that hear of crashes, installs and purchases. Each is none until the port to a phone sets it.

#include "engine/base/delegate.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <exception>
#include <map>
#include <memory>
#include <string>
#include <variant>

namespace Lib::Engine
{

// Log and LogException may be called from any thread.
class ICrashReporting
{
public:
    enum class LogLevel : std::int32_t
    {
        Verbose,
        Debug,
        Info,
        Warning,
        Error,
    };

    struct Status
    {
        bool IsAvailable = false;
        std::string Name;
    };

    static std::shared_ptr<ICrashReporting>& Current();

    virtual ~ICrashReporting() = default;

    // of its own log
    virtual void SetLogLevel(LogLevel level) = 0;

    // Answers once, on the main thread. What follows may be called only when it is available.
    virtual void CheckAndFixDependencies(Delegate<void(const Status&)> finished) = 0;

    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void Log(const std::string& text) = 0;
    virtual void LogException(const std::exception_ptr& error) = 0;
};
void Describe(EnumBuilder<ICrashReporting::LogLevel>& values);

// Finds out which advertisement has brought a player.
class IInstallAttribution
{
public:
    // Hears what the service has found out, or why it couldn't: the name of the answer, and its text.
    using ConversionListener = Delegate<void(const std::string&, const std::string&)>;

    static std::shared_ptr<IInstallAttribution>& Current();

    virtual ~IInstallAttribution() = default;

    virtual void SetDebug(bool isDebug) = 0;
    // The listener may be empty.
    virtual void Initialize(const std::string& developerKey, const std::string& appId, ConversionListener listener) = 0;
    virtual void Start() = 0;

    virtual void SetCustomerUserId(const std::string& userId) = 0;
    virtual void SetCurrencyCode(const std::string& isoCode) = 0;
    virtual void SendEvent(const std::string& name, const std::map<std::string, std::string>& values) = 0;

    // into its own log
    virtual void Log(const std::string& source, const std::string& text) = 0;
};

// The statistics of a social network.
class ISocialAppEvents
{
public:
    using Parameters = std::map<std::string, std::variant<std::string, double>>;

    static std::shared_ptr<ISocialAppEvents>& Current();

    virtual ~ISocialAppEvents() = default;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize(Delegate<void()> finished) = 0;
    virtual void ActivateApp() = 0;
    virtual void LogPurchase(double amount, const std::string& isoCode, const Parameters& parameters) = 0;
};

}
