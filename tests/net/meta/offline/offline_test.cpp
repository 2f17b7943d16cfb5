/*
 * Checks offline play, where a dispatcher answers requests from canned files instead of a server.
 * Some tests drive the dispatcher itself, move time on with RunFor, and look at when answers
 * arrive, which classes they have and what is logged. The others read the canned files, through
 * the provider and the decoder or as plain JSON, and hold them against the response classes, the
 * preferences and the ids in the game content. Settings and folders are set before a provider or
 * dispatcher is built, because files are read and patched from then on.
 */
#include "config/app_settings/app_settings.h"
#include "engine/base/files.h"
#include "net/meta/offline/fake_http_request_dispatcher.h"
#include "net/meta/offline/meta_client_factory.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "net/meta/protocol/record_json.h"
#include "tests/support/program_test.h"
#include "tests/support/sample_requests.h"
#include "tests/support/scripted_peer.h"

#include <set>

using namespace Lib::Engine;
using namespace Lib::Net::Http;
using namespace Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::HttpResponse;
using App::Settings::AppSettings;

namespace
{

// A relative path, so it is looked up from the working directory of the test process.
const std::filesystem::path Canned = "content/StreamingAssets/FakeHttpResponse";

class Offline : public ProgramTest
{
protected:
    // Takes the canned answer through the same decoder as a server's answer, so a test sees what a
    // client would see. The request is default-constructed: its class picks the file, not its
    // contents.
    template <class TResponse, class TRequest>
    static auto ResultOf()
    {
        // Built anew on each call, so preferences that a test has set before the call are in the
        // answer.
        const StaticHttpResponseProvider provider(Canned);
        const auto request = std::make_shared<TRequest>();
        const auto [status, body] = provider.GetResponseByRequest(*request);
        // The cast throws std::bad_cast if the canned status picks another class than TResponse.
        // The plain auto return type copies the result, so it doesn't depend on how long the
        // decoded response lives.
        return dynamic_cast<TResponse&>(*JsonBodySerializer::DecodeResponse(request, status, body)).GetResult();
    }
};

// Calls `visit` with every text in the value and the name of the nearest member that holds it. Keys of amounts count.
void VisitTexts(const JsonValue& json, const std::string& name,
                const std::function<void(const std::string&, const std::string&)>& visit)
{
    // The three kinds exclude each other; numbers, booleans and nulls match none of them and are
    // passed over.
    if (auto* text = json.AsText())
        visit(name, *text);
    // Elements have no name of their own and keep that of the array: {"rewards_received":["r"]}
    // visits "rewards_received" with "r".
    if (auto* elements = json.AsArray())
        for (auto& element : *elements)
            VisitTexts(element, name, visit);
    // Under "colors" and "crates" the ids are the keys and the values are amounts, so
    // {"crates":{"z":1}} visits "crates" with "z" and doesn't go into the 1. In other objects the
    // member's name replaces the one handed down.
    if (auto* members = json.AsObject())
        for (auto& member : *members)
            name == "colors" || name == "crates" ? visit(name, member.Name)
                                                 : VisitTexts(member.Value, member.Name, visit);
}

// The extension includes its dot, as in ".json". The order of the files is unspecified, so callers
// must not rely on it.
std::vector<JsonValue> JsonFiles(const std::filesystem::path& folder, std::string_view extension)
{
    std::vector<JsonValue> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == extension)
            files.push_back(ParseJson(Files::ReadText(entry.path())));
    return files;
}

TEST_F(Offline, EveryRequestIsAnsweredAfterAMoment)
{
    // Has to come before the factory is asked. The host and port given there lead to no server, so
    // the answers below can't have come over a network.
    SetCommandLine({"-disableMeta"});
    const auto dispatcher = Api::Protocol::Http::MetaClientFactory::CreateDispatcherBySettings("nowhere", 1);
    std::map<int, int> statuses;
    dispatcher->OnResponseReceived.Add([&](auto& request, auto& response) {
        EXPECT_EQ(response->Request, request);
        // Compares addresses, since a class has one type descriptor. The status takes part in the
        // choice, so a canned 500 must arrive as the error class of its request.
        EXPECT_EQ(&TypeOf(*response), &JsonBodySerializer::ResponseTypeFor(*request, response->StatusCode));
        ++statuses[response->StatusCode];
    });
    RunFrame(0);
    for (auto& request : SampleRequests())
        dispatcher->Send(request, "");

    // Brackets the delay: nothing may arrive within 0.08 seconds, and all answers must be there
    // after 0.32.
    RunFor(0.08);
    EXPECT_TRUE(statuses.empty());
    RunFor(0.24);
    // 40 and 18 make 58, one answer for each sample request. A new sample changes one of these
    // numbers.
    EXPECT_EQ(statuses, (std::map<int, int>{{200, 40}, {500, 18}}));
    EXPECT_FALSE(dispatcher->IsBusy());
    EXPECT_EQ(Log.Lines(), std::vector<std::string>{});
}

TEST_F(Offline, AReceiverMayDestroyTheDispatcher)
{
    // Held by pointer so that the receiver can destroy it in the middle of its own event.
    auto dispatcher = std::make_unique<FakeHttpRequestDispatcher>();
    int answers = 0;
    // The reset comes last, because the event that holds this lambda goes down with the
    // dispatcher.
    dispatcher->OnResponseReceived.Add([&](auto&, auto&) {
        ++answers;
        dispatcher.reset();
    });
    dispatcher->Send(std::make_shared<CurrencyRequest>(), "");
    // Still waiting when the first answer destroys the dispatcher. It must be dropped, which is
    // why the count stays at 1.
    dispatcher->Send(std::make_shared<CurrencyRequest>(), "");
    RunFor(0.5);
    EXPECT_EQ(answers, 1);
}

TEST_F(Offline, PreferencesArePatchedIn)
{
    // The inside of a JSON list, with quotes but no brackets, because it replaces a marker within
    // a canned file.
    AppSettings::FakeMetaABFlags.SetValue(R"("a","b")");
    AppSettings::FakeMetaPlayerClass.SetValue("mage");
    AppSettings::FakeMetaEquippedHead.SetValue("h");
    AppSettings::FakeMetaEquippedBody.SetValue("b");
    AppSettings::FakeMetaEquippedLegs.SetValue("l");
    AppSettings::FakeMetaLeaguePoints.SetValue(1200);
    AppSettings::FakeMetaSquadCapacity.SetValue(3);
    const std::vector<std::string> flags{"a", "b"};

    const auto account = ResultOf<AccountInfoResponse, FinishRegisterRequest>();
    const auto match = ResultOf<MatchmakingStatusResponse, MatchmakingStatusRequest>();
    // The result is a temporary, so the battle is copied out of it within this statement.
    const auto battle = *ResultOf<ServerPresenceResponse, ServerPresenceRequest>().Battle;
    const auto& player = battle.Players.at(0);
    EXPECT_EQ(account.Flags, flags);
    EXPECT_EQ(battle.Flags, flags);
    EXPECT_EQ(player.Flags, flags);
    EXPECT_EQ(match.SquadCapacity, 3);
    EXPECT_EQ(player.Squad->Capacity, 3);
    EXPECT_EQ(player.LeaguePoints, 1200);
    auto& worn = *player.Equipment;
    // Four ids in one text: "mage", "h", "b" and "l" give "magehbl", and swapped head and body
    // would give "magebhl".
    EXPECT_EQ(worn.Class->ConfigMetaId + worn.HeadItem->ConfigMetaId + worn.BodyItem->ConfigMetaId +
                  worn.LegsItem->ConfigMetaId,
              "magehbl");

    // or an offline client could not play on an offline server
    EXPECT_EQ(player.Uuid, account.Uuid);
    // The extra parentheses keep the comma between the template arguments from splitting the
    // macro's arguments.
    EXPECT_EQ((ResultOf<AuthorizationResponse, AuthorizeByGuidRequest>().Uuid.ToString()), account.Uuid);
    EXPECT_EQ(match.Uuid, battle.Uuid);
}

// Reading skips what it doesn't know, so a misspelt name would go unnoticed.
TEST_F(Offline, NothingInAFileIsSkipped)
{
    using namespace Api::Protocol::Message::JsonSerializers;
    // Walks the file's JSON and looks for the same members in what was written back. It checks
    // presence, not values. A lambda can't name itself, so it gets itself as an argument;
    // ASSERT_TRUE needs the void return type, and ends just the branch where a member is missing.
    auto expectWithin = [](auto& self, const JsonValue& part, const JsonValue* whole, const std::string& path) -> void {
        ASSERT_TRUE(whole) << path;
        if (auto* members = part.AsObject())
            for (auto& member : *members)
                self(self, member.Value, whole->Find(member.Name), path + "." + member.Name);
        // Elements are matched by index. The path isn't extended, so a failure names the member
        // that holds the list, not the element.
        if (auto* elements = part.AsArray())
            for (std::size_t i = 0; i < elements->size(); ++i)
                self(self, (*elements)[i], &whole->AsArray()->at(i), path);
    };

    // The body for EquipmentUpdateRequest serves as the plain answer that other requests may
    // share. It is checked once, for that request, and skipped for the rest.
    const StaticHttpResponseProvider provider(Canned);
    const auto simpleOk = provider.GetResponseByRequest(EquipmentUpdateRequest()).Body;
    for (auto& request : SampleRequests())
    {
        const auto [status, body] = provider.GetResponseByRequest(*request);
        if (body == simpleOk && !dynamic_cast<const EquipmentUpdateRequest*>(request.get()))
            continue;
        // Writing gives just the members that the record knows, so a misspelt one in the file has
        // no counterpart here.
        const auto read = WriteRecord(*JsonBodySerializer::DecodeResponse(request, status, body));
        expectWithin(expectWithin, ParseJson(body), &read, TypeOf(*request).Name);
    }
}

TEST_F(Offline, EveryIdExistsInTheContent)
{
    // The two currencies are put in by hand; the other ids are gathered from the config assets.
    std::set<std::string> known{"soft", "hard"};
    for (auto& config : JsonFiles("content/Preloaded/Config", ".asset"))
        VisitTexts(config, "", [&](auto& name, auto& text) {
            if (name == "_metaUid" || name == "MetaUid" || name == "MetaId")
                known.insert(text);
        });

    // Names of members whose text is an id of the content. For "colors" and "crates" that text is
    // a key.
    const std::set<std::string> holders{"item",   "class", "colors", "Colors",           "models",   "Models",
                                        "crates", "crate", "reward", "rewards_received", "scenario", "id"};
    int ids = 0;
    for (auto& answer : JsonFiles(Canned, ".json"))
        VisitTexts(answer, "", [&](auto& name, auto& text) {
            // Markers are replaced at run time, and a text that begins with a digit is taken for
            // no content id. An empty text is not skipped, since text[0] is then the terminating
            // null.
            if (!holders.contains(name) || text.starts_with("PATCH_MARKER") || std::isdigit(text[0]))
                return;
            ++ids;
            EXPECT_TRUE(known.contains(text)) << name << " " << text;
        });
    // Without this the test would pass when no member matched the names above.
    EXPECT_GT(ids, 50);
}

TEST_F(Offline, WhatIsMissingIsLogged)
{
    // Must precede the dispatcher, which logs missing answers while it is constructed: the first
    // line is checked before anything is sent.
    SetFolders({Data.Path, Data.Path, Data.Path});
    FakeHttpRequestDispatcher dispatcher;
    EXPECT_TRUE(Log.Lines().at(0).ends_with(
        R"(Can't patch Api.Protocol.Message.HttpCalls.AccountMetaDataUpdateRequest the request doesn't contain marker string: "PATCH_MARKER_PLAYER_FLAGS_LIST")"));

    std::string answer;
    dispatcher.OnResponseReceived.Add([&](auto&, auto& response) { answer = TypeOf(*response).Name; });
    dispatcher.Send(std::make_shared<CurrencyRequest>(), "");
    RunFor(0.5);
    // A request without a canned file is still answered, so a caller that waits for a response
    // isn't left hanging.
    EXPECT_EQ(answer, "UnreadableResponse");
}

}
