#pragma once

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

    void Initialize(const std::string&, const std::string& userId) override
    {
        _userId = userId;
        StartFiber(_fibers, GetReady());
    }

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
