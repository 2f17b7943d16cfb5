#include "app/reporting/crash_reporting.h"
#include "app/reporting/install_attribution.h"
#include "app/reporting/social_app_events.h"
#include "core/bus/message_pub_sub.h"
#include "meta/analytics_events.h"
#include "tests/support/fake_phone.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"

namespace App::Reporting
{

using namespace Client::Meta::Analytics::Events;
using namespace Lib::Engine;

namespace
{

class OutsideServices : public ProgramTest
{
protected:
    void Start(bool isClient = true)
    {
        DestroyAllScenes();
        Lib::Basis::MessagePubSub::Reset();
        SetCommandLine(isClient ? std::vector<std::string>{"--mode", "clientOnly"} : std::vector<std::string>());

        auto& node = MakeNode("Services");
        node.AddComponent<FirebaseInitializer>();
        node.AddComponent<AppsFlyerObject>();
        node.AddComponent<AppsFlyerWrapper>();
        node.AddComponent<FacebookInitializer>();
    }

    static void Buy(std::vector<PurchasedProduct::Payout> payouts = {})
    {
        Lib::Basis::MessagePubSub::Instance().Publish<PurchaseConfirmed>(
            {{"crystals", "Crystals", "Many", 4.99, "EUR", "t17", std::move(payouts)}});
    }

    // before the services have started, and after
    static void Play()
    {
        CrashlyticsLogHandler handler;
        FirebaseInitializer::Instance().CrashlyticsData.SetUserId("ann");
        handler.LogFormat(LogType::Error, nullptr, "early", {});
        RunFor(0.1);

        handler.LogFormat(LogType::Error, nullptr, "map {0}", FormatArguments(7));
        handler.LogException(std::make_exception_ptr(Error("late")), nullptr);
        Lib::Basis::MessagePubSub::Instance().Publish<RegistrationCompleted>({"ann"});
        Buy();
    }
};

}

TEST_F(OutsideServices, EachHearsItsPartOfAClientsDay)
{
    const struct
    {
        bool IsClient, HasDependencies;
        const char* Crashes;
        std::size_t Errors;
    } cases[] = {
        {true, true, "key install_id; user ann; log Error: map 7; exception; ", 0},
        {true, false, "", 1},
        {false, true, "", 0},
    };
    for (auto& c : cases)
    {
        const Installed<ICrashReporting, FakeCrashReporting> crashes;
        const Installed<IInstallAttribution, FakeInstallAttribution> installs;
        const Installed<ISocialAppEvents, FakeSocialAppEvents> social;
        crashes->Dependencies.IsAvailable = c.HasDependencies;
        const RecordedLog log;
        Start(c.IsClient);
        Play();

        EXPECT_EQ(crashes->Heard, c.Crashes);
        EXPECT_EQ(log.Lines().size(), c.Errors);
        EXPECT_EQ(social->Heard, c.IsClient ? "activate; purchase 4.99 EUR; " : "");
        EXPECT_EQ(installs->Heard, !c.IsClient ? ""
                                               : "initialize; start; user ann; af_complete_registration; currency EUR; "
                                                 "af_purchase af_content_type=crystals af_currency=EUR af_quantity=1 "
                                                 "af_revenue=4.99; ");
    }
}

TEST_F(OutsideServices, ADeviceWithoutThemLogsNothing)
{
    Start();
    Play();
    EXPECT_EQ(Log.Lines(), std::vector<std::string>());
}

TEST_F(OutsideServices, TheSocialNetworkHearsOfPurchasesOnlyOnceItIsSetUp)
{
    const Installed<ISocialAppEvents, FakeSocialAppEvents> social;
    Start();
    Buy();
    EXPECT_EQ(social->Heard, "");
    ASSERT_EQ(Log.Lines().size(), 1);
    EXPECT_TRUE(Log.Lines()[0].contains("(transactionID: t17)"));

    RunFor(0.1);
    Buy();
    EXPECT_EQ(std::get<double>(social->LastPurchase.at("fb_num_items")), 1);
    Buy({{500}, {20}});
    EXPECT_EQ(std::get<double>(social->LastPurchase.at("fb_num_items")), 500);
}

}
