#pragma once

#include "engine/base/format.h"
#include "engine/device/local_notifications.h"
#include "engine/device/reporting_services.h"
#include "engine/device/rewarded_ads.h"
#include "engine/device/sign_in.h"
#include "engine/loop/own_fibers.h"

#include <set>

// The phone's services for tests and walks. Each takes the device's place for as long as its Installed lives, and
// answers a frame later.

template <class TInterface, class TFake>
class Installed
{
public:
    Installed() = default;
    Installed(const Installed&) = delete;
    ~Installed() { TInterface::Current() = _before; }

    TFake* operator->() const { return _fake.get(); }

private:
    const std::shared_ptr<TFake> _fake = std::make_shared<TFake>();
    const std::shared_ptr<TInterface> _before = std::exchange(TInterface::Current(), _fake);
};

class FakeSignIn final : public Lib::Engine::ISignIn
{
public:
    // With --testing the local meta server takes the token for the identity.
    Lib::Engine::SignInResult Result{Lib::Engine::SignInResult::Outcome::SignedIn, "somebody"};

    bool Has(const std::string&) const override { return true; }

    void SignIn(const Lib::Engine::SignInRequest&,
                Lib::Engine::Delegate<void(const Lib::Engine::SignInResult&)> finished) override
    {
        StartFiber(_fibers, [finished, result = Result]() -> Lib::Engine::Fiber {
            co_await Lib::Engine::NextFrame();
            finished(result);
        });
    }

private:
    Lib::Engine::OwnFibers _fibers;
};

class FakeRewardedAds final : public Lib::Engine::IRewardedAds
{
public:
    bool HasAds = true; // else loads fail
    double LoadSeconds = 0;
    int Loads = 0;
    // Gets the body for the local meta server's "internal/v1/test/ad_watched".
    Lib::Engine::EventList<const std::string&> Watched;

    bool IsInitialized() const override { return _isInitialized; }
    bool IsReady(const std::string& adUnitId) const override { return _ready.contains(adUnitId); }

    void Initialize(const std::string&) override { StartFiber(_fibers, GetReady()); }
    void SetUser(const std::string& userId) override { _userId = userId; }

    void Load(const std::string& adUnitId) override
    {
        ++Loads;
        StartFiber(_fibers, Fetch(adUnitId));
    }

    void Show(const std::string& adUnitId, const std::string& placement) override
    {
        _ready.erase(adUnitId);
        StartFiber(_fibers, Play(adUnitId, placement));
    }

private:
    using Kind = Lib::Engine::RewardedAdReport::Kind;

    Lib::Engine::Fiber GetReady()
    {
        co_await Lib::Engine::NextFrame();
        _isInitialized = true;
        Initialized.Raise();
    }

    Lib::Engine::Fiber Fetch(std::string adUnitId)
    {
        co_await Lib::Engine::Seconds(LoadSeconds);
        if (HasAds)
            _ready.insert(adUnitId);
        Reported.Raise({HasAds ? Kind::Loaded : Kind::LoadFailed, adUnitId});
    }

    Lib::Engine::Fiber Play(std::string adUnitId, std::string placement)
    {
        co_await Lib::Engine::NextFrame();
        Watched.Raise(R"({"player_uuid":")" + _userId + R"(","placement":")" + placement + "\"}");
        for (auto kind : {Kind::Displayed, Kind::Rewarded, Kind::Hidden})
            Reported.Raise({kind, adUnitId});
    }

    std::string _userId;
    bool _isInitialized = false;
    std::set<std::string> _ready;
    Lib::Engine::OwnFibers _fibers;
};

class FakeNotifications final : public Lib::Engine::ILocalNotifications
{
public:
    std::map<std::int32_t, Lib::Engine::LocalNotification> Pending;
    std::vector<Lib::Engine::NotificationChannel> Channels;
    std::optional<std::int32_t> Tapped;
    bool IsAppAllowed = true;
    bool IsChannelAllowed = true;

    // its time has come while the game runs
    void Deliver(std::int32_t id)
    {
        Pending.erase(id);
        Received.Raise(id);
    }

    void RegisterChannel(const Lib::Engine::NotificationChannel& channel) override { Channels.push_back(channel); }
    bool AreEnabled() const override { return IsAppAllowed; }
    bool IsChannelEnabled(const std::string&) const override { return IsChannelAllowed; }

    std::int32_t Post(const Lib::Engine::LocalNotification& notification) override
    {
        Pending[++_lastId] = notification;
        return _lastId;
    }

    Lib::Engine::LocalNotificationStatus StatusOf(std::int32_t id) const override
    {
        using enum Lib::Engine::LocalNotificationStatus;
        return Pending.contains(id) ? Scheduled : Unknown;
    }

    void Cancel(std::int32_t id) override { Pending.erase(id); }
    void CancelAll() override { Pending.clear(); }
    std::optional<std::int32_t> OpenedFrom() const override { return Tapped; }

private:
    std::int32_t _lastId = 0;
};

// The three that are only told things keep a text of what they have heard: "user 17; log Error: no map; ".

class FakeCrashReporting final : public Lib::Engine::ICrashReporting
{
public:
    Status Dependencies{true, "Available"};
    std::string Heard;

    void CheckAndFixDependencies(Lib::Engine::Delegate<void(const Status&)> finished) override
    {
        StartFiber(_fibers, [finished, status = Dependencies]() -> Lib::Engine::Fiber {
            co_await Lib::Engine::NextFrame();
            finished(status);
        });
    }

    void SetLogLevel(LogLevel) override {}
    void SetUserId(const std::string& userId) override { Heard += "user " + userId + "; "; }
    void SetCustomKey(const std::string& key, const std::string&) override { Heard += "key " + key + "; "; }
    void Log(const std::string& text) override { Heard += "log " + text + "; "; }
    void LogException(const std::exception_ptr&) override { Heard += "exception; "; }

private:
    Lib::Engine::OwnFibers _fibers;
};

class FakeInstallAttribution final : public Lib::Engine::IInstallAttribution
{
public:
    std::string Heard;

    void SetDebug(bool) override {}
    void Initialize(const std::string&, const std::string&, ConversionListener) override { Heard += "initialize; "; }
    void Start() override { Heard += "start; "; }
    void SetCustomerUserId(const std::string& userId) override { Heard += "user " + userId + "; "; }
    void SetCurrencyCode(const std::string& isoCode) override { Heard += "currency " + isoCode + "; "; }
    void Log(const std::string&, const std::string&) override {}

    void SendEvent(const std::string& name, const std::map<std::string, std::string>& values) override
    {
        Heard += name;
        for (auto& [key, value] : values)
            Heard += " " + key + "=" + value;
        Heard += "; ";
    }
};

class FakeSocialAppEvents final : public Lib::Engine::ISocialAppEvents
{
public:
    std::string Heard;
    Parameters LastPurchase;

    bool IsInitialized() const override { return _isInitialized; }
    void ActivateApp() override { Heard += "activate; "; }

    void Initialize(Lib::Engine::Delegate<void()> finished) override { StartFiber(_fibers, GetReady(finished)); }

    void LogPurchase(double amount, const std::string& isoCode, const Parameters& parameters) override
    {
        Heard += Lib::Engine::Format("purchase {0} {1}; ", amount, isoCode);
        LastPurchase = parameters;
    }

private:
    Lib::Engine::Fiber GetReady(Lib::Engine::Delegate<void()> finished)
    {
        co_await Lib::Engine::NextFrame();
        _isInitialized = true;
        finished();
    }

    bool _isInitialized = false;
    Lib::Engine::OwnFibers _fibers;
};
