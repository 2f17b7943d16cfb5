/*
 * Starts the client's statistics from command line options and looks at what arrives at a
 * ScriptedPeer that plays the collecting server. Start makes a fresh run, the dispatcher uploads
 * events over HTTP, the peer's rule parses them into Lines, and Arrived turns Lines into short
 * text. Arrived also takes away what it shows, so a call without a check clears the events of the
 * startup.
 */
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/scene/copying.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/toggle.h"
#include "net/meta/protocol/account_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "telemetry/client/stat_event_behaviours.h"
#include "telemetry/upload/statistics_auto_dispatch_behavior.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"

using namespace Lib::Engine;
using namespace App::Statistics::Client;

namespace
{

// Gives the shop's button a place for the reason that its statistics component sets on a click.
// Describe lets the blueprint ask for it by type name.
struct Route final : SceneBehaviour, Lib::Engine::UI::Routing::IReasonHolder
{
    std::optional<std::string> Reason() const override { return _reason; }
    void SetReason(std::optional<std::string> reason) override { _reason = std::move(reason); }

    static void Describe(TypeBuilder<Route>& type) { type.Define<SceneBehaviour>({}); }

private:
    std::optional<std::string> _reason;
};

class ClientStart : public ProgramTest
{
protected:
    ClientStart()
    {
        // A body holds one JSON text per line. They are stored before the answer goes out, so once
        // an upload is over its events are in Lines.
        Statistics.Rule = [this](WebExchange exchange) {
            for (auto line : Split(Trim(exchange.Request.Body), '\n'))
                Lines.push_back(ParseJson(line));
            exchange.Answer({});
        };
    }

    ClientStatisticsInitializer& Start(std::vector<std::string> options)
    {
        // Ends the previous run first. What that run stored stays, which is how the next one knows
        // that it is not the first.
        DestroyAllScenes();
        options.insert(options.end(), {"--mode", "clientOnly", "--statisticsUri", Statistics.Url()});
        SetCommandLine(options);
        return *MakeNode("Statistics").AddComponent<ClientStatisticsInitializer>();
    }

    // Uploads all, and gives the events' names, each with those of these members that it has.
    std::string Arrived(std::initializer_list<const char*> members)
    {
        auto& dispatcher = ClientStatisticsInitializer::Instance().Dispatcher();
        RunUntil([&] {
            // Inside the condition, so the flush is repeated at each check until no upload is
            // under way.
            dispatcher.Emitter()->Flush();
            return !dispatcher.DispatchInProgress();
        });

        std::string text;
        for (auto& line : std::exchange(Lines, {}))
        {
            // A line is an array with the name at 0 and the members at 3. substr drops the eight
            // characters of client__; members that are absent or not text are passed over.
            text += line.AsArray()->at(0).AsText()->substr(8);
            for (auto* name : members)
                if (auto* value = line.AsArray()->at(3).Find(name); value && value->AsText())
                    text += ":" + *value->AsText();
            text += " ";
        }
        return text;
    }

    ScriptedPeer Statistics;
    std::vector<JsonValue> Lines;
};

TEST_F(ClientStart, OnlyTheFirstRunReportsAnInstall)
{
    Start({"-disableMeta"});
    EXPECT_EQ(Arrived({"action_name"}), "install debug:Installed debug:Launched ");
    Start({"-disableMeta"});
    EXPECT_EQ(Arrived({"action_name"}), "debug:Launched ");
    EXPECT_TRUE(Log.Lines().empty());
}

TEST_F(ClientStart, TheRegionIsAskedForOnce)
{
    // A good body with status 500 counts as a failure, like an answer without a result or one that
    // is not JSON.
    const std::pair<HttpResponse, const char*> cases[] = {
        {JsonAnswer(R"({"result":{"geo_location":"NZ"}})"), "debug:GotRegion:NZ "},
        {JsonAnswer(R"({"result":{"geo_location":"NZ"}})", 500), "debug:GotRegion:?? "},
        {JsonAnswer("{}"), "debug:GotRegion:?? "},
        {JsonAnswer("<html>"), "debug:GotRegion:?? "},
    };
    ScriptedPeer meta;
    for (auto& [answer, expected] : cases)
    {
        Start({"--metaIp", "127.0.0.1", "--metaPort", std::to_string(meta.Port())});
        // Clears the startup events while the region is still unanswered, so the next line to
        // arrive is GotRegion. That one comes without a flush from the test.
        Arrived({});
        meta.Next().Answer(answer);
        RunUntil([&] { return !Lines.empty(); });
        EXPECT_EQ(Arrived({"action_name", "message"}), expected);
        EXPECT_EQ(meta.Requests.back().Target, "/public/v1/preload/");
    }
}

TEST_F(ClientStart, ABattleServerHasNone)
{
    // Made without Start, so clientOnly is not set: the component is gone after one frame and
    // leaves no facade to find.
    auto initializer = MakeNode("Statistics").AddComponent<ClientStatisticsInitializer>();
    RunFrame(0);
    EXPECT_FALSE(initializer);
    EXPECT_FALSE(ClientStatisticsInitializer::FindFacade());
}

TEST_F(ClientStart, ComponentsReportTheirControls)
{
    Types().Add<Route>();
    Types().Seal();
    auto files = std::make_unique<MemoryFolder>();
    files->Files = {
        {"Project.asset", R"({ "$type": "ProjectSettings", "Layers": ["Default"] })"},
        {"Preloaded/Buy.asset", R"({ "$type": "ButtonTypeObject" })"},
        {"Preloaded/Tab.asset", R"({ "$type": "ButtonTypeObject" })"},
        {"Shop.blueprint",
         R"({ "components": [{ "$type": "PopupShownStatEventBehaviour", "_popupId": "Shop" }], "children": [
            { "name": "BuyButton", "components": [{ "$type": "Button" }, { "$type": "Route" },
                { "$type": "ButtonClickStatEventBehaviour", "_buttonType": "Preloaded/Buy" }] },
            { "name": "Toggle", "components": [{ "$type": "Toggle" },
                { "$type": "ToggleSelectedStatEventBehaviour", "_buttonType": "Preloaded/Tab", "Name": "Crates" }] }] })"},
    };
    StopContent();
    auto& content = StartContent(std::move(files), FileForm::Source);
    // Events wait for a profile, and an empty one is enough to let them go.
    Start({"-disableMeta"}).Facade().ProfileUpdated({});
    Arrived({});

    auto& shop = Instantiate(*content.Load<SceneNode>("Shop"));
    RunFrame(0);
    auto button = shop.FindComponentBelow<Button>();
    button->Click();
    shop.FindComponentBelow<Toggle>()->SetValue(true);
    // Switching off is not reported, so the two calls give one button_click. Its id is the
    // component's Name, Crates, while the button, which sets none, gives the name of its node.
    shop.FindComponentBelow<Toggle>()->SetValue(false);
    shop.SetActive(false);
    // The shop is inactive by now, so this click must add nothing after popup_hide.
    button->Click();
    EXPECT_EQ(Arrived({"popup_id", "button_type", "button_id"}),
              "popup_show:Shop button_click:Buy:BuyButton button_click:Tab:Crates popup_hide:Shop ");
    EXPECT_EQ(button->Node().FindComponent<Route>()->Reason(), "Button_Buy");

    ButtonTypeObject::CopyNames(content);
    EXPECT_EQ(Device::ReadClipboard(), "Buy\nTab");
}

}
