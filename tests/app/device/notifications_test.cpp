#include "app/notifications/notification_manager.h"
#include "app/notifications/notification_schedulers.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/loop/application.h"
#include "tests/support/fake_phone.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"

namespace App::Notifications
{

using namespace Lib::Engine;
using enum NotificationGroupEnum;

namespace
{

class Reminders : public ProgramTest
{
protected:
    Reminders() { MobileNotificationCenterProvider::StaticInit(); }

    ~Reminders() override
    {
        ReportFocus(true);
        RunFrame(0);
        Device::AndroidLevel = 0;
        MobileNotificationCenterProvider::StaticInit();
    }

    void Start()
    {
        DestroyAllScenes();
        _manager = MakeNode("Client").AddComponent<NotificationManager>();
        RunFrame(0);
    }

    void Do(std::string_view step)
    {
        const auto in = [](double seconds) { return DateTime::Now() + TimeSpan::FromSeconds(seconds); };
        if (step == "soon")
            _manager->Schedule(FirstRun, "soon", in(3600));
        else if (step == "won")
            _manager->Schedule(MicroLeagueWon, "won", in(3600));
        else if (step == "due")
            _manager->Schedule(FirstRun, "due", in(-5));
        else if (step == "overdue")
            _manager->Schedule(FirstRun, "overdue", in(-120));
        else if (step == "remove")
            _manager->RemoveByGroup(FirstRun);
        else if (step == "deliver")
            _phone->Deliver(_phone->Pending.begin()->first);
        else if (step == "restart")
            Start();
        else if (step == "otherQueue")
            NotificationQueueFactory::Create();
        else
        {
            ReportFocus(step == "back");
            RunFrame(0);
        }
    }

    std::string Pending() const
    {
        std::string texts;
        for (auto& [id, notification] : _phone->Pending)
            texts += notification.Text + " ";
        return texts;
    }

    static void Store(const std::string& text) { SettingsStore::Instance().Set("MobileNotifications", text); }

    Installed<ILocalNotifications, FakeNotifications> _phone;
    Ref<NotificationManager> _manager;
};

}

TEST_F(Reminders, ArePendingOnlyWhileThePlayerIsAway)
{
    const std::pair<const char*, const char*> cases[] = {
        {"soon", ""},
        {"soon won away", "soon won "},
        {"soon away back", ""},
        {"soon away back away", "soon "},
        {"due overdue away", "due "},
        {"soon won remove away", "won "},
        {"soon won away remove", "won "},
        {"soon won away deliver back away", "won "},
        {"otherQueue soon won away deliver back away", "won "},
        {"soon won away back restart away", "soon won "},
        {"soon won away back remove restart away", "won "}, // in the frame of the change
    };
    for (auto [steps, pending] : cases)
    {
        Do("back");
        DestroyAllScenes();
        Store("");
        Start();
        for (auto step : Split(steps, ' '))
            Do(step);
        EXPECT_EQ(Pending(), pending) << steps;
    }
    EXPECT_EQ(_phone->Channels.size(), 1);
    for (auto& line : Log.Lines())
        EXPECT_TRUE(line.starts_with("Log: ")) << line;
}

TEST_F(Reminders, ThoseOfTheLastStartKeepGroupAndTime)
{
    const auto time = DateTime::Now().Date() + TimeSpan::FromHours(60);
    Start();
    _manager->Schedule(MicroLeagueWon, "won", time);
    RunFrame(0);
    const auto stored = SettingsStore::Instance().Get("MobileNotifications", std::string());
    EXPECT_TRUE(stored.starts_with(R"([{"Group":"MicroLeagueWon","Title":"Zarvik","Text":"won","Time":)")) << stored;

    Start();
    Do("away");
    ASSERT_EQ(_phone->Pending.size(), 1);
    EXPECT_EQ(_phone->Pending.begin()->second.Group, "micro_leagues_won");
    EXPECT_EQ(_phone->Pending.begin()->second.FireTime, time);
}

TEST_F(Reminders, AnUnreadableStoredTextIsLoggedAndStopsNothing)
{
    for (auto* text : {"[{", "7", R"([{"Group":"Gone","Time":false}])"})
    {
        Do("back");
        DestroyAllScenes();
        Store(text);
        const auto entries = Log.Lines().size();
        Start();
        Do("soon");
        Do("away");
        EXPECT_EQ(Pending(), "soon ") << text;
        EXPECT_GT(Log.Lines().size(), entries) << text;
    }
}

TEST_F(Reminders, ThePermissionNeedsSystemAppAndChannel)
{
    Start();
    for (auto [level, app, channel, isPermitted] : {std::tuple(26, true, true, true),
                                                    {25, true, true, false},
                                                    {30, false, true, false},
                                                    {30, true, false, false}})
    {
        Device::AndroidLevel = level;
        _phone->IsAppAllowed = app;
        _phone->IsChannelAllowed = channel;
        EXPECT_EQ(_manager->NotificationEnabled(), isPermitted) << level << app << channel;
    }
}

}
