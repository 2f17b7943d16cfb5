#include "meta/ads/rewarded_ad_unit_presenter.h"
#include "tests/meta/services_test.h"
#include "tests/support/fake_phone.h"

namespace Mechanic::Meta::Testing
{

using namespace Ads::Client;

class AdsTest : public ServicesTest
{
protected:
    AdsTest() : ServicesTest(true)
    {
        _manager.emplace(_player->Tokens);
        _presenter = MakeNode("Ads").AddComponent<RewardedAdUnitPresenter>();
        _ads->Watched.Add([watched = _watched](const std::string& report) { watched->push_back(report); });
        LogIn();
        RunFor(0.1);
    }

    void Wish() { Publish(AppLovinEnqueueAdPlacementToShow{"unit", "store_soft"}); }

    Installed<IRewardedAds, FakeRewardedAds> _ads;
    std::optional<AppLovinAdsManager> _manager;
    Ref<RewardedAdUnitPresenter> _presenter;
    const std::shared_ptr<Texts> _watched = std::make_shared<Texts>();
};

TEST_F(AdsTest, FailedLoadsBackOff)
{
    Allow("Error on load rewarded ad: unit");
    _ads->HasAds = false;
    for (int tiles = 0; tiles < 2; ++tiles)
        Publish(AppLovinRegisterAdUnitMessage{"unit"});

    for (int pause : {2, 4, 8, 16, 32, 64, 64})
    {
        int steps = 0;
        for (const int before = _ads->Loads; _ads->Loads == before && steps < 1000; ++steps)
            RunFrame(0.1);
        EXPECT_NEAR(steps * 0.1, pause, 0.35);
    }
    EXPECT_EQ(_ads->Loads, 8);
}

TEST_F(AdsTest, AWishWaitsFiveSecondsForItsAd)
{
    _ads->LoadSeconds = 6;
    Publish(AppLovinRegisterAdUnitMessage{"unit"});
    Wish();
    RunFor(7);
    EXPECT_EQ(_watched->size(), 0u);

    _ads->LoadSeconds = 4;
    Wish();
    RunFor(0.2);
    EXPECT_EQ(_ads->Loads, 3) << "a closed ad is loaded twice";
    Wish();
    RunFor(4.5);
    EXPECT_EQ(_watched->size(), 2u);
}

TEST_F(AdsTest, AnAdThatLoadsWhileTheStoreIsClosedIsShownLater)
{
    Publish(AppLovinRegisterAdUnitMessage{"unit"});
    _presenter->Node().SetActive(false);
    RunFor(1);
    _presenter->Node().SetActive(true);
    Wish();
    RunFor(1);
    EXPECT_EQ(_watched->size(), 1u);
}

TEST_F(AdsTest, TheServerPushesTheRewardAndTheCratesProgress)
{
    // the lobby answers after the player's own topic
    RunCommand(Services(), "squad 2");
    RunUntil([&] { return Services().Sockets.SquadState().Value() != nullptr; });
    auto progress = [&] { return *Services().Sockets.AdsMegacrateState().Value(); };

    // at the first login an account's flags come after all services have asked
    Host().Flags.SetFlags(Texts{"AdRewards_target"});
    RunUntil([&] { return progress().ImpressionsRequired > 0; });

    Publish(AppLovinRegisterAdUnitMessage{"unit"});
    Wish();
    RunFor(1);
    ASSERT_EQ(_watched->size(), 1u);
    const auto answer =
        _server.Send(HttpMethod::Post, "internal/v1/test/ad_watched", LocalMetaServer::ServerToken, _watched->front());
    ASSERT_EQ(answer.Status, 200) << answer.Body;
    RunUntil([&] { return Holds(Host().Lines, {"host rewards"}) && Holds(Host().Lines, {"host megacrate 1 of"}); });
    EXPECT_EQ(progress().ImpressionsCount, 1);

    Host().Flags.SetFlags(Texts{});
    Settle();
    EXPECT_EQ(RequestsIn(Do("megacrate")), "");
}

}
