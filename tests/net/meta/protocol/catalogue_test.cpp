/*
 * Pins down what requests look like on the wire and which classes their answers get. Summary turns
 * a request into one line of text, and the table compares the lines with the sample requests by
 * position. The other tests read the written bodies back into requests, check the escaping of
 * parameters in paths, and try statuses at the edges of success. A change to a path, a field name
 * or a response class therefore shows up here as a changed line.
 */
#include "engine/base/format.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "net/meta/protocol/record_json.h"
#include "tests/support/program_test.h"
#include "tests/support/sample_requests.h"

using namespace Lib::Engine;
using namespace Lib::Net::Http;
using namespace Api::Protocol::Message;
using namespace Api::Protocol::Message::HttpCalls;

namespace
{

using Catalogue = ProgramTest;

// method, path, body; then the classes of the answers to a success and, if it has its own, to an error
std::string Summary(const HttpRequestBase& request)
{
    // Builds the line from left to right and adds the optional parts just when they differ from
    // the usual. GetRegionRequest, for example, has no body and no error class of its own but may
    // be sent early, which gives "GET public/v1/preload/ > GetRegionResponse (Unregistered)".
    auto text = Format("{0} {1}", HttpMethodName(request.RequestMethod()), request.RequestPath());
    // A GET carries its parameters in the path, so its line has no body.
    if (request.RequestMethod() == HttpMethod::Post)
        text += " " + JsonBodySerializer::WriteBody(request);
    text += " > " + request.ResponseType().Name;
    // Null when the request has no error class of its own; a general class then serves for errors.
    if (auto* error = request.ErrorResponseType())
        text += " " + error->Name;
    // A completed registration is the usual requirement and is left out, so a state in brackets
    // marks a request that can go out earlier.
    if (request.AuthorizationStateRequirement() != AuthorizationState::RegistrationCompleted)
        text += Format(" ({0})", request.AuthorizationStateRequirement());
    return request.DisableLogging() ? text + " (silent)" : text;
}

// Absent values are written as null, as for "region" and "legs", and a request with nothing to
// send still posts {}. Some paths begin with a slash and some don't; the lines hold them exactly
// as the request gives them.
TEST_F(Catalogue, EveryRequestTravelsAsTheServerExpectsIt)
{
    // clang-format off
    const char* expected[] = {
        R"(POST public/v1/version/ {"version":"1.2.3"} > CheckVersionResponse CheckVersionFailedResponse (Unregistered))",
        R"(GET public/v1/preload/ > GetRegionResponse (Unregistered))",
        R"(GET public/v1/servers/ > ServersResponse (Unregistered))",
        R"(POST public/v1/pre_register/guid/ {"device_guid":"00000000-0000-4000-8000-0000000000ab","platform":2,"region":null} > AccountInfoResponse (Unregistered))",
        R"(POST public/v1/auth/guid/ {"device_guid":"00000000-0000-4000-8000-0000000000ab","platform":2} > AuthorizationResponse AuthorizationFailedResponse (Unregistered))",
        R"(POST private/v1/account/finish_registration/ {"metadata":{"Name":"Ann","PlayerType":"PlayerFemale"},"class":"melee"} > AccountInfoResponse (RegistrationInProgress))",
        R"(GET private/v1/account/ > AccountInfoResponse)",
        R"(POST private/v1/account/metadata/ {"metadata":{"Name":"Ann","PlayerType":"PlayerFemale"}} > AccountInfoResponse)",
        R"(GET private/v1/account/private_metadata/ > PrivateMetaDataResponse)",
        R"(POST private/v1/account/private_metadata/ {"private_metadata":{"ViewedContent":{"EntityIds":[4,5],"Colors":["red"],"Models":[]},"TutorialState":{"_states":{"None":"Inited","Items":"Inited","League":"Inited","Battle":"Inited","Finish":"Inited"}}}} > PrivateMetaDataResponse)",
        R"(GET private/v1/account/view/p1 > ViewPlayerResponse)",
        R"(GET /private/v1/account/lootpoints/ > ViewLootpointsResponse)",
        R"(POST /private/v2/account/service/link/ {"service":"google","social_guid":"00000000-0000-4000-8000-0000000000ab","token":"sign-in"} > SocialLinkResponse SocialLinkFailedResponse)",
        R"(POST /private/v2/account/service/resolve_conflict/ {"service":"apple","confirmed_account":"p1"} > SocialLinkResolveConflictResponse)",

        R"(GET private/v1/inventory/ > InventoryResponse)",
        R"(POST private/v2/equipment/ {"equipment":{"body":5,"head":4,"legs":null,"class":1}} > EquipmentUpdateResponse)",
        R"(POST private/v1/level_up/ {"target_id":4,"item_ids":[7,10]} > ItemLevelUpResponse)",
        R"(POST private/v1/level_up_class/ {"class":"melee"} > ClassLevelUpResponse)",
        R"(POST private/v2/modification/change_colors/ {"targets":[{"target_id":4,"color":"red"},{"target_id":5,"color":"blue"}]} > ItemChangeColorOrModelResponse)",
        R"(POST private/v2/modification/change_models/ {"targets":[{"target_id":4,"model":"cloth_hood_model"}]} > ItemChangeColorOrModelResponse)",

        R"(GET private/v1/bank/ > CurrencyResponse)",
        R"(GET private/v1/offers/ > OfferListResponse)",
        R"(GET private/v1/offers/00000000-0000-4000-8000-0000000000ab/ > OfferInfoResponse)",
        R"(POST private/v3/offers/00000000-0000-4000-8000-0000000000ab/purchase/ {} > OfferPurchaseResponse OfferPurchaseFailedResponse)",
        R"(POST private/v2/store/purchase/ {"product":"crate_1","origin_sku":"bronze_crate"} > ProductPurchaseResponse ProductPurchaseFailedResponse)",
        R"(POST /private/v2/store/purchase_lootbox/ {} > PurchaseLootboxResponse)",
        R"(POST /private/v2/crate/open/ {"crate_name":"bronze_crate"} > OpenCrateResponse)",
        R"(GET /private/v1/ads/megacrate > AdsMegacrateInfoResponse)",
        R"(POST /private/v1/ads/megacrate/open {} > AdsMegacrateOpenResponse)",

        R"(GET private/v2/league/ > LeagueInfoResponse)",
        R"(POST private/v1/league/receive_reward/ {"level":"barbarian_silver_2","class":"melee"} > LeagueRewardResponse LeagueRewardErrorResponse)",
        R"(GET private/v2/league/top_100/?class=melee > LeaderboardInfoResponse)",
        R"(GET private/v1/micro_leagues/ > MicroLeagueViewResponse)",
        R"(POST private/v1/micro_leagues/create/ {"competitors_count":9} > MicroLeagueStartResponse)",
        R"(POST private/v2/micro_leagues/reward {"crate":"bronze_crate","duration_hours":24} > MicroLeagueRewardResponse)",
        R"(GET private/v2/micro_leagues/ > MicroLeagueWithStagesViewResponse)",
        R"(POST private/v3/micro_leagues/reward {} > MicroLeagueWithStagesRewardResponse)",
        R"(GET /private/v1/battle_pass/ > BattlePassViewResponse)",
        R"(POST /private/v1/battle_pass/claim_task/ {"slot":"daily_1"} > BattlePassViewResponse)",
        R"(POST /private/v1/battle_pass/claim_reward/ {"stage":"free_1"} > BattlePassReceiveRewardResponse)",

        R"(GET private/v1/friends/ > FriendsInfoResponse)",
        R"(GET private/v1/friends/incoming_requests/ > FriendsIncomingRequestsResponse)",
        R"(GET private/v1/friends/possible > PossibleFriendsResponse)",
        R"(POST private/v1/friends/ {"code":"SIGRUN"} > OfferFriendshipResponse OfferFriendshipErrorResponse)",
        R"(POST private/v1/friends/r1/accept {} > AcceptFriendRequestResponse AcceptFriendRequestErrorResponse)",
        R"(POST private/v1/friends/r1/reject {} > RejectFriendRequestResponse)",
        R"(POST private/v1/friends/r1/delete {} > RemoveFriendResponse)",

        R"(POST private/v2/matchmaking/join {"servers":{"west":20.5,"east":130}} > MatchmakingJoinResponse MatchmakingJoinFailedResponse)",
        R"(POST private/v1/matchmaking/leave {} > MatchmakingLeaveResponse MatchmakingLeaveFailedResponse)",
        R"(GET private/v1/matchmaking/status > MatchmakingStatusResponse MatchmakingStatusFailedResponse)",

        R"(POST internal/v1/fleet/startup/ {"name":"s1","addr":"127.0.0.1:5555","region":"west","version":"v1"} > ServerStartupResponse ServerStartupFailedResponse)",
        R"(POST internal/v1/fleet/ping/ {"name":"s1","addr":"127.0.0.1:5555"} > ServerPingResponse PingFailedResponse (silent))",
        R"(POST internal/v1/fleet/presence/ {"name":"s1","addr":"127.0.0.1:5555"} > ServerPresenceResponse PresenceFailedResponse)",
        R"(POST internal/v1/fleet/shutdown/ {"name":"s1","addr":"127.0.0.1:5555"} > ServerShutDownResponse)",
        R"(POST internal/v1/battle/b1/start/ {"bots_count":29} > BattleStartResponse BattleStartFailedResponse)",
        R"(GET internal/v1/battle/b1 > BattleGetResponse)",
        R"(POST internal/v2/battle/b1/player_finish/ {"player_uuid":"p1","place":3,"rewards":[],"events":[{"event":"kill","value":2}]} > BattlePlayerFinishResponse BattlePlayerFinishFailedResponse)",
        R"(POST internal/v1/battle/b1/finish/ {"reason":"shutdown"} > BattleFinishResponse)",
    };
    // clang-format on
    const auto requests = SampleRequests();
    // An assertion that ends the test, because the loop uses the same index for both lists. A new
    // sample request needs its line at the same position, or all later pairs shift.
    ASSERT_EQ(requests.size(), std::size(expected));
    for (std::size_t i = 0; i < requests.size(); ++i)
        EXPECT_EQ(Summary(*requests[i]), expected[i]);
}

// The reverse way: what the client writes must fill an equal request on the side of a server that
// uses the same classes.
TEST_F(Catalogue, AServerCanReadEveryRequest)
{
    for (auto& request : SampleRequests())
    {
        // The type of the actual object, not of the base class that the pointer names, so the
        // members of the derived request are covered.
        const auto& type = *TypeOf(*request).Type;
        const auto body = ParseJson(JsonBodySerializer::WriteBody(*request));
        // Makes a blank object of a type that is known just at run time. Its data is then filled
        // and compared through the descriptor, without a template for each request.
        Value read(type);
        JsonSerializers::ReadValue(read.Data(), type, body);
        // A cast to const void* gives the start of the complete object, which is where the
        // descriptor's members are counted from. The address of a base part could differ from it.
        EXPECT_TRUE(EqualValues(read.Data(), dynamic_cast<const void*>(request.get()), type)) << type.Class->Name;
    }
}

TEST_F(Catalogue, AParameterStaysOneSegment)
{
    // The slash would begin a new segment, the question mark a query and # a fragment. The ä is
    // escaped byte by byte: its UTF-8 form is C3 A4, hence %C3%A4.
    EXPECT_EQ(AcceptFriendRequest("a/b?c=ä #").RequestPath(), "private/v1/friends/a%2Fb%3Fc%3D%C3%A4%20%23/accept");
    // Dots are normally left as they are, but a plain ".." means one step up and would turn the
    // path into private/v1/accept.
    EXPECT_EQ(AcceptFriendRequest("..").RequestPath(), "private/v1/friends/%2E%2E/accept");
    // In a query it is & that matters: unescaped, the class would be "a", followed by a second
    // parameter "b".
    EXPECT_EQ(LeaderboardInfoRequest("a&b").RequestPath(), "private/v2/league/top_100/?class=a%26b");
}

TEST_F(Catalogue, TheStatusPicksTheClass)
{
    using enum Mechanic::Store::Model::StoreProductType;
    // The third argument doesn't appear in the body listed for this request. It tells the client
    // which class to expect, as the answer for a crate has other fields than the one for currency.
    const LeagueRewardRequest soft("s", "c", Soft), crate("s", "c", Crate);
    const CurrencyRequest plain;
    // 200 and 202 are successes, and there the product type picks the class. 203 already counts as
    // an error and gives the request's own error class. 401 comes before that class and gives
    // UnauthorizedResponse. 199 is an error too, and as CurrencyRequest has no error class, the
    // general one is used.
    struct
    {
        // A reference, so the derived request isn't sliced to its base. The requests are named
        // variables above because they have to outlive the table.
        const HttpRequestBase& Request;
        int Status;
        const char* Class;
    } cases[] = {
        {soft, 200, "LeagueRewardResponse"},       {crate, 202, "LeagueCrateRewardResponse"},
        {crate, 203, "LeagueRewardErrorResponse"}, {crate, 401, "UnauthorizedResponse"},
        {plain, 199, "GenericErrorResponse"},
    };
    for (auto& c : cases)
        EXPECT_EQ(JsonBodySerializer::ResponseTypeFor(c.Request, c.Status).Name, c.Class);
}

}
