/*
 * Checks how the bodies of answers become response objects. Text is parsed to JSON and read into a
 * record, and the tests then write the record back, look at its fields or catch the error. Decode
 * takes the whole way through the serializer, with a request and a status, while ExpectAllKnown
 * and Reading handle a bare record or value. The later tests cover getters that derive something
 * from what was read, such as a friend's shown status or the config behind a piece of loot.
 */
#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "net/meta/protocol/record_json.h"
#include "net/meta/protocol/squad_records.h"
#include "tests/support/program_test.h"
#include "tests/support/sample_requests.h"

using namespace Lib::Engine;
using namespace Lib::Net::Http;
using namespace Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::HttpResponse;
using namespace Api::Protocol::Message::HttpResponse::Models;
using namespace Api::Protocol::Message::JsonSerializers;
using Mechanic::Friends::Model::PlayerStatus;

namespace
{

using Answers = ProgramTest;

// The request's class and the status together decide which class is decoded; if that isn't
// TResponse, the cast throws std::bad_cast and the test fails. The caller gets a copy.
template <class TResponse, class TRequest>
TResponse Decode(std::string_view body, int status = 200)
{
    return dynamic_cast<TResponse&>(*JsonBodySerializer::DecodeResponse(std::make_shared<TRequest>(), status, body));
}

// A member that the record lacks, or has under another name, would be missing when it is written again.
template <class T>
void ExpectAllKnown(std::string_view text)
{
    // Both sides are written compactly, so line breaks in a sample don't matter. The order of
    // members does, and so does a member that the record writes but the sample leaves out: the
    // texts would differ.
    const auto json = ParseJson(text);
    EXPECT_EQ(WriteJson(WriteRecord(ReadRecord<T>(json)), JsonLayout::Compact), WriteJson(json, JsonLayout::Compact));
}

// what reading gives, as it would be written; or why it fails
template <class T>
std::string Reading(std::string_view text)
{
    // A failure gives the bare name of its code, such as NumberOutOfRange. As that is no valid
    // JSON, it can't be mistaken for a written value. Exceptions of other types pass through and
    // fail the test.
    try
    {
        return WriteJson(WriteRecord(ReadRecord<T>(ParseMessage(text))), JsonLayout::Compact);
    }
    catch (const SerializationError& error)
    {
        return Format("{0}", error.Code());
    }
}

// One sample for each record, with its members in the order in which the record writes them. Give
// a new member a value other than its default, or a lost value could look like a kept one.
TEST_F(Answers, RecordsKnowTheServersNames)
{
    // clang-format off
    ExpectAllKnown<AccountInfoResponse>(R"({"error":7,"error_message":"no","result":{"uuid":"p1","is_dev":true,"register_status":"in_progress","status":"in_battle",
        "metadata":{"Name":"Ann","PlayerType":"PlayerMale"},"flags":["a"],"geo_location":"NZ","scenario":"s","ref_is_organic":true,"region":"west","public_code":"X"}})");
    ExpectAllKnown<AuthorizationResult>(R"({"token":"t","socket_token":"s","lifetime":60,"uuid":"00000000-0000-4000-8000-000000000001"})");
    // The null head and legs must be written as null again, not left out.
    ExpectAllKnown<ViewPlayerResult>(R"({"equipment":{"body":{"id":2,"item":"i","level":3,"exp":4,"slot":"body","color":"c","model":"m"},"head":null,"legs":null,
        "class":{"id":1,"level":2,"tokens":3,"class":"melee"}},"league_max_points":9,"league_points":8,"metadata":null})");
    ExpectAllKnown<LootpointCap>(R"({"cap":3,"current_amount":2,"seconds_to_reset":1})");
    ExpectAllKnown<AccountsProgressResult>(R"({"current_account":null,"other_account":{"account_id":"a","name":"n","class":"c","items":{"head":"h"},"league_points":1,
        "league_points_max":2,"soft_currency":3,"hard_currency":4,"battles_played":5,"last_time_activity":"t","social_links":{"google":"g"}}})");
    // "z" stands before "a" to show that maps keep the order they were read in. 4294967295 is the
    // largest unsigned 32-bit value and would not fit a signed one.
    ExpectAllKnown<ItemLevelUpResult>(R"({"equipment":{"body":1,"head":2,"legs":3,"class":4},
        "inventory":{"crates":{"z":1,"a":2},"items":[],"last_id":4294967295,"classes":[],"colors":{"red":1},"models":["m"]},"fee":50})");
    ExpectAllKnown<PlayerCurrencies>(R"({"currencies":{"armor_exp":1,"lootpoints":2},"default":3,"premium":4})");
    // 0.3 has no exact binary form, so it comes back unchanged only if the writer gives the short
    // text and not all digits of the stored number.
    ExpectAllKnown<OfferPurchaseResult>(R"({"loot":[{"id":"x","type":"battle_pass_levels","amount":2}],"offers":[{"uuid":"00000000-0000-4000-8000-000000000001",
        "sku":"s","discount":0.3,"preset":"p","title":"t","expire_at":"e","params":{"a":"b"},
        "ui_params":{"image":{"i":"u"},"text":{"t":"k"},"content":{"c":[{"id":"x","params":["p"]}]},"featuring":{"f":["g"]}}}]})");
    ExpectAllKnown<AdsMegacrateInfoResult>(R"({"impressions_current":1,"impressions_required":5,"reward":"c"})");
    ExpectAllKnown<LeagueInfoResult>(R"({"max_points":2,"rewards_received":["r"],"points":1,"class":"c"})");
    ExpectAllKnown<LeagueCrateRewardResult>(R"({"reward":"c","reward_type":"battle_pass_level_up"})");
    // The seed is negative, so an unsigned field would fail here.
    ExpectAllKnown<MicroLeagueRewardResult>(R"({"state":{"exists":true,"start_time":"2024-05-01T10:00:00Z","start_points":3,"rewarded":true,
        "competitors":[{"name":"n","start_points":1,"seed":-2,"is_bot":true}]},"crate":"c"})");
    ExpectAllKnown<MicroLeagueDataWithStages>(R"({"exists":true,"finish_time":"2024-05-01T10:00:00Z","current_points":1,"competitors":[{"is_bot":true,"name":"n","current_points":2}],
        "current_league_name":"a","current_stage":3,"crate":"c","has_reward":true,"next_league_name":"b","next_stage":4,
        "notifications":[{"name":"n","time":"2024-05-02T10:00:00Z"}],"next_update_time":"2024-05-03T10:00:00Z"})");
    // The offset +03:00 has to survive. A plain DateTime would be written in UTC, as 07:00:00Z, so
    // this field needs a type that keeps its offset.
    ExpectAllKnown<BattlePassViewResult>(R"({"points":1,"premium":true,"rewards":["r"],"season":"s",
        "tasks":[{"claimed":true,"current":1,"goal":2,"expired_at":"2024-05-01T10:00:00+03:00","name":"n","slot":"s","task_idx":3}],"previous_season_loot":[]})");
    ExpectAllKnown<FriendsInfoResult>(R"({"friends":[{"uuid":"r1","friend":{"last_online_at":"t","league_points":1,"metadata":null,"status":"in_group","in_squad":true,
        "status_in_squad":"not_ready","uuid":"00000000-0000-4000-8000-000000000001","class":"c","public_code":"X"}}]})");
    ExpectAllKnown<OfferFriendshipResult>(R"({"friend_request_uuid":"00000000-0000-4000-8000-000000000001","receiver_uuid":"00000000-0000-4000-8000-000000000002"})");
    ExpectAllKnown<SquadSessionModel>(R"({"squad_uuid":"00000000-0000-4000-8000-000000000001","squad_status":"in_queue","capacity":2,"members":[
        {"uuid":"00000000-0000-4000-8000-000000000002","league_points":1,"metadata":null,"status_in_squad":"ready","equipment":null,"public_code":"X"}]})");
    ExpectAllKnown<MatchmakingStatusData>(R"({"status":"not_in_queue","addr":"a","uuid":"b","squad_capacity":2})");
    // "is_alive" is the text "true" while "is_dev" is a real boolean, and both must come back in
    // the form they had. The server's address is called "add" here but "addr" in the matchmaking
    // sample.
    ExpectAllKnown<ServerPresenceResult>(R"({"battle":{"status":"started","uuid":"b","scenario":"s","players":[{"id":"1","uuid":"p","squad":{"uuid":"q","capacity":2},
        "is_alive":"true","is_dev":true,"league_points":1,"mmr":1.5,"team_id":2,"metadata":null,"equipment":null,"flags":[]}],"flags":["f"]},
        "server":{"name":"s1","add":"a","status":"online"}})");
    ExpectAllKnown<PlayerFinishResult>(R"({"lootpoints":1,"bonus_lootpoints":2,"league_points":3})");
    // clang-format on
}

TEST_F(Answers, ReadingForgivesLittle)
{
    using Mechanic::Store::Model::StoreProductType;
    using Texts = Map<std::string, std::string>;
    // The brackets are balanced, so this is well-formed and can be refused just for its depth. A
    // reader that recursed without a limit could exhaust the stack.
    const std::string deep = std::string(10'000, '[') + std::string(10'000, ']');
    // Unknown members are skipped, and null or absent numbers become 0. Of two equal keys the
    // first wins: "z" stays 1. Numbers must fit exactly: 5.0 is an int, 5.5 is not, and 2147483648
    // is one too many. Enums accept a name in any case or a number, and an unknown number is kept
    // as "77" while an unknown name fails. Times become UTC, so 10:00:00.25+03:00 gives 07:00:00Z;
    // midnight of the first day at +03:00 would fall before the year 1.
    const std::pair<std::string, const char*> cases[] = {
        {Reading<LootpointCap>(R"({"new":{"a":[1]},"cap":null,"current_amount":2})"),
         R"({"cap":0,"current_amount":2,"seconds_to_reset":0})"},
        {Reading<LootpointCap>("[]"), "UnexpectedToken"},
        {Reading<LootpointCap>(R"({"cap":)"), "InvalidJson"},
        {Reading<LootpointCap>(deep), "InvalidJson"},
        {Reading<Texts>("{\"a\":\"\xFF\"}"), "InvalidJson"},
        {Reading<Texts>(R"({"z":1,"b":true,"a":1.5,"z":2,"n":null})"), R"({"z":"1","b":"true","a":"1.5","n":""})"},
        {Reading<Texts>(R"({"a":[]})"), "UnexpectedToken"},
        {Reading<std::int32_t>("-2147483648"), "-2147483648"},
        {Reading<std::int32_t>("2147483648"), "NumberOutOfRange"},
        {Reading<std::int32_t>("5.0"), "5"},
        {Reading<std::int32_t>("5.5"), "NumberOutOfRange"},
        {Reading<std::int32_t>(R"("5")"), "UnexpectedToken"},
        {Reading<std::uint32_t>("-1"), "NumberOutOfRange"},
        {Reading<std::int64_t>("9223372036854775808"), "NumberOutOfRange"},
        {Reading<std::uint64_t>("1e20"), "NumberOutOfRange"},
        {Reading<float>("1e39"), "NumberOutOfRange"},
        {Reading<bool>("1"), "UnexpectedToken"},
        {Reading<Guid>(R"("nobody")"), "InvalidText"},
        {Reading<LootItemType>(R"("CLASSTOKEN")"), R"("class_token")"},
        {Reading<LootItemType>("4"), R"("class_token")"},
        {Reading<LootItemType>("77"), R"("77")"},
        {Reading<LootItemType>(R"("gold")"), "InvalidText"},
        {Reading<LootItemType>("true"), "UnexpectedToken"},
        {Reading<StoreProductType>("0"), R"("None")"},
        {Reading<DateTime>(R"("2024-05-01T10:00:00.25+03:00")"), R"("2024-05-01T07:00:00Z")"},
        {Reading<DateTime>(R"("0001-01-01T00:00:00+03:00")"), "InvalidText"},
    };
    for (auto& [found, expected] : cases)
        EXPECT_EQ(found, expected);
}

TEST_F(Answers, AProfileThatIsNoObjectIsDropped)
{
    // Raw JSON that is put in where an object is expected. Elsewhere a wrong kind is an
    // UnexpectedToken, but here the account must stay readable without its profile.
    for (std::string other : {"null", "\"\"", "[1]", "7"})
    {
        // The uuid comes after the bad value, which shows that the rest of the record is still
        // read.
        const auto account = ReadRecord<AccountInfoResult>(ParseJson(R"({"metadata":)" + other + R"(,"uuid":"p1"})"));
        EXPECT_FALSE(account.MetaData);
        EXPECT_EQ(account.Uuid, "p1");
        EXPECT_FALSE(ReadRecord<PrivateMetaDataResult>(ParseJson(R"({"private_metadata":)" + other + "}")).MetaData);
    }
}

TEST_F(Answers, ErrorsNameTheClassAndQuoteNoToken)
{
    // Generic because the decoders passed in have different return types. Gives the message, or
    // "none" if nothing was thrown, and checks the full text for the token on the way.
    auto errorOf = [](auto decode, std::string_view body) -> std::string {
        try
        {
            // The status is spelt out because a default argument is lost when calling through a
            // function pointer.
            decode(body, 200);
        }
        catch (const FormatError& error)
        {
            EXPECT_FALSE(error.FullText().contains("SECRET"));
            return error.Message();
        }
        return "none";
    };
    auto* login = &Decode<AuthorizationResponse, AuthorizeByGuidRequest>;
    // The body is 26 characters long and breaks off inside the token. The message gives the place,
    // not the text found there.
    EXPECT_EQ(errorOf(login, R"({"result":{"token":"SECRET)"),
              R"(Error parsing response of type AuthorizationResponse: "No JSON in line 1, column 26." [InvalidJson])");
    // Names the member and leaves out its value, as a misplaced token could stand there.
    EXPECT_EQ(errorOf(login, R"({"result":{"uuid":"SECRET"}})"),
              R"(Error parsing response of type AuthorizationResponse: "Expected a GUID at 'uuid'." [InvalidText])");
    // Just the failure is required here, not its wording.
    EXPECT_NE(errorOf(login, "null"), "none");
    // Unlike a bad GUID, a bad time is quoted in the message.
    EXPECT_TRUE(errorOf(&Decode<BattlePassViewResponse, BattlePassViewRequest>,
                        R"({"result":{"tasks":[{"expired_at":"yesterday"}]}})")
                    .contains("Failed to parse 'yesterday' as RFC3339 datetime string."));
}

TEST_F(Answers, SomeLearnFromTheirStatus)
{
    // The bodies are empty objects throughout, so these flags can come from nothing but the
    // status.
    EXPECT_TRUE((Decode<AccountInfoResponse, PreRegisterByGuidRequest>("{}", 201).IsNewlyCreated));
    EXPECT_FALSE((Decode<AccountInfoResponse, PreRegisterByGuidRequest>("{}", 200).IsNewlyCreated));
    EXPECT_TRUE((Decode<CheckVersionResponse, CheckVersionRequest>("{}", 200).IsSuccess));
    // 202 is a success too and gives the same class, but just 200 means that the version passed.
    EXPECT_FALSE((Decode<CheckVersionResponse, CheckVersionRequest>("{}", 202).IsSuccess));
    EXPECT_TRUE((Decode<CheckVersionFailedResponse, CheckVersionRequest>("{}", 400).IsOldVersion));
    EXPECT_FALSE((Decode<CheckVersionFailedResponse, CheckVersionRequest>("{}", 500).IsOldVersion));
    // The complete log: of the six decodings above, just the one with 500 may leave a line. 400 is
    // the expected refusal and is silent.
    EXPECT_EQ(Log.Lines(),
              std::vector<std::string>{"Error: [CheckVersionFailedResponse received unsupported status code: 500]"});
}

TEST_F(Answers, GettersCheckWhatTheyGive)
{
    // The answer holds whole items, while the getter gives the form that an equipment update
    // sends, with ids alone: {"id":4} becomes 4, and null legs become an empty value.
    const auto inventory = Decode<InventoryResponse, InventoryRequest>(
        R"({"result":{"equipment":{"head":{"id":4},"body":{"id":5},"legs":null,"class":{"id":1}}}})");
    EXPECT_EQ(inventory.Equipment(), (RequestBody::EquipmentUpdate{.Body = 5, .Head = 4, .Legs = {}, .Class = 1}));
    EXPECT_EQ((Decode<ClassLevelUpResponse, ClassLevelUpRequest>(R"({"result":{"fee":50}})").SoftCurrencyFee()), 50);

    // An answer without a result has no inventory to give, so this must throw rather than hand out
    // an empty one.
    EXPECT_THROW((Decode<ItemLevelUpResponse, ItemLevelUpRequest>("{}").Inventory()), InvalidOperationError);
    // This response class also answers BattlePassViewRequest. TypedRequest has to notice that
    // another request was made instead of treating it as the expected one.
    EXPECT_THROW((Decode<BattlePassViewResponse, BattlePassClaimTaskRequest>("{}").TypedRequest()), CastError);
}

TEST_F(Answers, AMemberOfASquadIsInAGroup)
{
    using enum PlayerStatus;
    // Being in a squad replaces Online and InQueue by InGroup. Offline and InBattle say more than
    // the squad does and stay. Outside a squad the sent status is shown unchanged.
    struct
    {
        bool InSquad;
        PlayerStatus Sent, Shown;
    } cases[] = {
        {true, Online, InGroup},    {true, InQueue, InGroup},  {true, Offline, Offline},
        {true, InBattle, InBattle}, {false, InQueue, InQueue},
    };
    for (auto& c : cases)
    {
        FriendData other;
        other.InSquad = c.InSquad;
        other.Status = c.Sent;
        EXPECT_EQ(other.EnsuredStatus(), c.Shown);
    }
}

TEST_F(Answers, LootFindsItsConfigs)
{
    using enum LootItemType;
    // Has to come first, since the getters look ids up in the loaded configs.
    LoadGameContent();
    // Loading may log lines of its own, so the check at the end counts from here.
    const auto logged = Log.Lines().size();

    EXPECT_EQ(MetaLoot("leather_cap", Entity, 9).GetItem()->MetaUid, "leather_cap");
    // An entity counts as one piece, whatever amount was sent: 9 gives 1.
    EXPECT_EQ(MetaLoot("leather_cap", Entity, 9).GetAmount(), 1);
    EXPECT_EQ(MetaLoot("red", Color, 1).GetColor()->MetaUid, "red");
    EXPECT_EQ(MetaLoot("mage", Class, 1).GetPlayerClass()->MetaUid, "mage");
    // A token leads to its class through a drop, not directly.
    EXPECT_EQ(MetaLoot("mage", ClassToken, 1).GetClassTokenDrop()->PlayerClass->MetaUid, "mage");
    EXPECT_EQ(MetaLoot("soft", Currency, 250).GetCurrencyDrop()->MetaUid(), "soft");
    EXPECT_EQ(MetaLoot("hard", Currency, 250).GetCurrencyDrop()->MetaUid(), "hard");

    // The type decides, not the id: "mage" is a known class, but as a token it gives no player
    // class.
    EXPECT_FALSE(MetaLoot("mage", ClassToken, 1).GetPlayerClass());
    EXPECT_FALSE(MetaLoot("nothing", Entity, 1).GetItem());
    EXPECT_FALSE(MetaLoot("nothing", Color, 1).GetColor());
    // An unknown currency is the one miss that is logged. Unknown items and colors give null
    // silently, which the count below confirms.
    EXPECT_FALSE(MetaLoot("gold", Currency, 1).GetCurrencyDrop());
    EXPECT_EQ(Log.Lines().size(), logged + 1);
    EXPECT_EQ(Log.Lines().back(), "Error: [Currency type gold not supported]");
}

}
