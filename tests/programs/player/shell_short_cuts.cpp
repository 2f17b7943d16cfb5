#include "tests/programs/player/shell_short_cuts.h"

#include "app/client/async_resource_state.h"
#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "engine/base/type_name.h"
#include "engine/device/device.h"
#include "engine/loop/application.h"
#include "engine/net/http_call.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"
#include "net/meta/http/http_request_dispatcher.h"
#include "tests/programs/player/player.h"
#include "tests/support/fake_phone.h"
#include "ui/modals/loading_screen_view.h"

namespace Walks
{

using namespace Lib::Engine;

namespace
{

constexpr double loadLimit = 120; // seconds, for a busy machine

Action AfterLoading(std::function<Obstacle()> ask)
{
    return [ask](Player& player) {
        player.WaitUntil(loadLimit, [&] {
            return UI::ModalWindows::LoadingScreenView::IsShown() ? "the loading screen stands" : ask();
        });
    };
}

Action SetHidden(bool isHidden)
{
    return [=](Player& player) {
        ReportHidden(isHidden);
        player.Settle();
    };
}

template <class TFake, class TInterface>
TFake& FakeOf(const std::shared_ptr<TInterface>& service)
{
    auto* fake = dynamic_cast<TFake*>(service.get());
    if (!fake)
        Fail("the device has no such service: say \"do phone\" before \"start\"");
    return *fake;
}

}

Action AwaitRoute(Words& words)
{
    return AfterLoading([name = words.Word("the class of a route")]() -> Obstacle {
        auto* menus = App::Client::Meta::MetaFacade::Find();
        if (!menus)
            return "the client is not in the menus";
        const auto& route = *menus->Router.CurrentRoute().Value();
        const auto current = ShortTypeName(typeid(route));
        return current == name ? "" : "the route is " + current;
    });
}

Action AwaitScene(Words& words)
{
    return AfterLoading(
        [name = words.Word("a scene's name")] { return IsSceneLoaded(name) ? "" : name + " is not open"; });
}

Action AwaitNode(Words& words)
{
    return [name = words.Word("a node's name")](Player& player) {
        player.WaitUntil(loadLimit, [&] { return FindNode(name) ? "" : "there is no active node " + name; });
    };
}

Action InstallWebBuild(Words&)
{
    return [](Player& player) {
        if (player.Client.IsRunning())
            Fail("the client runs already");

        // what is baked already saves minutes
        const auto web = player.Setting.WebFolder();
        std::filesystem::create_directory(web);
        std::filesystem::copy(BuildFolder() / "data", web / "data", std::filesystem::copy_options::recursive);
        std::filesystem::rename(web / "data/Cache", web / "cache");

        player.Programs.RunToEnd("content", {BuildFolder() / "content", "content", web / "data", "-packsUrl",
                                             Format("http://127.0.0.1:{0}/", player.Setting.SparePort())});
        player.Setting.IsWebBuild = true;
    };
}

Action AwaitDownload(Words&)
{
    return AfterLoading([] {
        using App::Client::Shared::States::AsyncResourceState;
        const auto state = App::Client::ClientApp::Instance().GetStateProperty<AsyncResourceState>().Value();
        return state->BattleLoadHandle.HasSucceeded() ? "" : "the content of battles is not there";
    });
}

Action AwaitLog(Words& words)
{
    const auto name = words.Name();
    return [name, text = words.Text()](Player& player) {
        player.WaitUntil(loadLimit,
                         [&] { return player.Programs.LogOf(name).contains(text) ? "" : name + " hasn't said so"; });
    };
}

Action SetInternet(Words& words)
{
    const bool isOn = words.Take("on");
    if (!isOn && !words.Take("off"))
        throw FormatError("expected on or off");
    return [=](Player& player) {
        using enum NetworkReachability;
        Device::InternetReachability = isOn ? ReachableViaLocalAreaNetwork : NotReachable;
        player.Settle();
    };
}

Action Pause(Words&) { return SetHidden(true); }
Action Resume(Words&) { return SetHidden(false); }

Action GivePhoneServices(Words&)
{
    return [](Player& player) {
        if (player.Client.IsRunning())
            Fail("the client runs already");
        player.Setting.HasPhoneServices = true;
    };
}

Action SetIdentity(Words& words)
{
    return [name = words.Word("a name")](Player&) {
        FakeOf<FakeSignIn>(ISignIn::Current()).Result = {SignInResult::Outcome::SignedIn, name};
    };
}

Action ExpectReminders(Words& words)
{
    const auto least = words.Number("a count", 0, 1000);
    return [least, most = words.NumberIfAny("a larger count", least, 1000).value_or(least)](Player&) {
        if (const auto count = FakeOf<FakeNotifications>(ILocalNotifications::Current()).Pending.size();
            double(count) < least || double(count) > most)
            Fail(Format("{0} reminders are pending", count));
    };
}

void InstallPhoneServices(const Setting& setting)
{
    const auto ads = std::make_shared<FakeRewardedAds>();
    ads->Watched.Add([port = setting.MetaPort(), token = setting.ServerToken](const std::string& report) {
        SendHttp({.Method = HttpMethod::Post,
                  .Url = Format("http://127.0.0.1:{0}/internal/v1/test/ad_watched", port),
                  .Headers = {{Lib::Net::Http::HttpRequestDispatcher::HEADER_AUTH_TOKEN, token}},
                  .Body = report},
                 [](const HttpResult&) {});
    });
    IRewardedAds::Current() = ads;
    ISignIn::Current() = std::make_shared<FakeSignIn>();
    ILocalNotifications::Current() = std::make_shared<FakeNotifications>();
}

}
