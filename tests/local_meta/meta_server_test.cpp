#include "engine/base/files.h"
#include "tests/support/game_content_test.h"
#include "tests/support/local_meta_server.h"
#include "tests/support/sample_requests.h"

namespace App::LocalMeta
{

using namespace Lib::Engine;
using namespace Calls;
using namespace Models;

static const Guid Veteran = Guid::Parse("00000001-0000-4000-8000-000000000001");
static const Mechanic::Profile::Model::CharacterProfile Olaf{
    "Olaf", Mechanic::Battle::Model::BattleViewType::PlayerType::PlayerMale};

class MetaServerTest : public GameContentTest
{
protected:
    AuthorizationResult Register(Guid device = Guid::New())
    {
        _meta.Send(PreRegisterByGuidRequest(device, {}));
        const auto login = _meta.LogIn(device);
        _meta.Send(FinishRegisterRequest("melee", Olaf), login.Token);
        return login;
    }

    std::string WhyItWontStart()
    {
        try
        {
            _meta.Start();
            return "";
        }
        catch (const Error& error)
        {
            return error.Message();
        }
    }

    LocalMetaServer _meta{"veteran"};
};

TEST_F(MetaServerTest, AnAccountOutlastsARestartAndItsSecretsAreNotInTheFile)
{
    const auto device = Guid::New();
    EXPECT_EQ(_meta.Send(AuthorizeByGuidRequest(device)).Status, 400);
    EXPECT_EQ(_meta.Send(PreRegisterByGuidRequest(device, {})).Status, 201);
    const auto login = _meta.LogIn(device);
    EXPECT_EQ(_meta.Send(InventoryRequest(), login.Token).Status, 400);
    _meta.Ask<AccountInfoResult>(FinishRegisterRequest("mage", Olaf), login.Token);
    _meta.Ask<Loot>(PurchaseLootBoxRequest(), login.Token);
    _meta.Send(HttpMethod::Post, "private/v1/account/private_metadata/", login.Token,
               R"({"private_metadata":{"New":[1]}})");
    _meta.Ask<Loot>(PurchaseLootBoxRequest(), _meta.LogIn(Veteran).Token);

    _meta.Stop();
    const auto bytes = Files::ReadText(_meta.Options.Database);
    for (auto& secret : {login.Token, login.SocketToken, device.ToString()})
        EXPECT_FALSE(bytes.contains(secret));
    EXPECT_EQ(status(_meta.Options.Database).permissions(), std::filesystem::perms(0600));

    _meta.Start();
    EXPECT_EQ(_meta.Send(PreRegisterByGuidRequest(device, {})).Status, 200);
    EXPECT_EQ(_meta.Ask<PlayerInventoryResult>(InventoryRequest(), login.Token).Inventory.Items.back().ConfigMetaId,
              "studded_cap");
    EXPECT_TRUE(_meta.Send(PrivateMetaDataRequest(), login.Token).Body.contains(R"({"New":[1]})"));
    // the fixture resets nobody
    EXPECT_EQ(_meta.Ask<PlayerCurrencies>(CurrencyRequest(), _meta.LogIn(Veteran).Token).CurrenciesData.LootPoints,
              900);
}

TEST_F(MetaServerTest, EveryRouteWantsItsOwnTokenAndAnswersWhatClientsCanRead)
{
    const auto login = _meta.LogIn(Veteran);

    for (auto& request : SampleRequests())
    {
        SCOPED_TRACE(request->RequestPath());
        const bool isInternal = request->RequestPath().starts_with("internal/");
        const auto commits = _meta.Commits();
        const auto answer = _meta.Send(*request, isInternal ? LocalMetaServer::ServerToken : login.Token);

        EXPECT_LE(answer.Status, 400);
        EXPECT_LE(_meta.Commits() - commits, answer.Status == 400 ? 0 : 1);
        EXPECT_NO_THROW(Lib::Net::Http::JsonBodySerializer::DecodeResponse(request, answer.Status, answer.Body));
        if (request->RequiresAuthorization())
            for (auto& wrong : {std::string(), std::string("wrong"), login.SocketToken,
                                isInternal ? login.Token : LocalMetaServer::ServerToken})
                EXPECT_EQ(_meta.Send(*request, wrong).Status, 401);
    }

    // a second look changes nothing
    const auto commits = _meta.Commits();
    for (auto& request : SampleRequests())
        if (request->RequestMethod() == HttpMethod::Get)
            _meta.Send(*request, login.Token);
    EXPECT_EQ(_meta.Commits(), commits);
}

TEST_F(MetaServerTest, WhatIsWrongChangesNothing)
{
    _meta.Options.MinVersion = TryParseVersion("1.10.0");
    _meta.Options.ServerToken = "";
    _meta.Start();
    const auto token = _meta.LogIn(Veteran).Token;
    const auto inventory = _meta.Send(InventoryRequest(), token).Body;

    struct
    {
        std::string Path, Body;
        int Status;
    } cases[] = {
        {"public/v1/version/", R"({"version":"1.9.7"})", 400},
        {"/public/v1/version/", R"({"version":"1.10.0"})", 200},
        {"public/v1/pre_register/guid/", "{}", 400},
        {"private/v1/inventory/", "{}", 404},
        {"private/v1/level_up/", "{", 400},
        {"private/v1/level_up/", "[]", 400},
        {"private/v1/level_up/", R"({"target_id":-1})", 400},
        {"private/v1/level_up/", std::string(65 << 10, ' '), 413},
        // the first item is gone when the second turns out to be unknown
        {"private/v1/level_up/", R"({"target_id":2,"item_ids":[3,999]})", 400},
        {"private/v3/offers/'--/purchase/", "{}", 400},
        {"internal/v1/test/clock", R"({"shiftSeconds":5})", 401},
    };
    for (auto& c : cases)
        EXPECT_EQ(_meta.Send(HttpMethod::Post, c.Path, token, c.Body).Status, c.Status)
            << c.Path << c.Body.substr(0, 50);
    EXPECT_EQ(_meta.Send(HttpMethod::Post, "internal/v1/test/clock", "", R"({"shiftSeconds":5})").Status, 401);
    EXPECT_EQ(_meta.Send(InventoryRequest(), token).Body, inventory);
}

TEST_F(MetaServerTest, AKnownKeyGetsItsFirstAnswerAndBooksNothing)
{
    const auto token = _meta.LogIn(Veteran).Token, other = Register().Token;
    const auto send = [&](const std::string& who, int key) {
        return _meta.Send(HttpMethod::Post, "private/v2/store/purchase_lootbox/", who, "{}", LocalMetaServer::Build,
                          Format("00000000-0000-4000-8000-{0}", 100000000000 + key));
    };
    const auto points = [&](const std::string& who) {
        return _meta.Ask<PlayerCurrencies>(CurrencyRequest(), who).CurrenciesData.LootPoints;
    };

    const auto first = send(token, 1);
    const auto left = points(token);
    _meta.Start();
    EXPECT_EQ(send(token, 1).Body, first.Body);
    EXPECT_EQ(points(token), left);

    // it is one account's key, and a refusal has none
    EXPECT_EQ(send(other, 1).Status, 200);
    EXPECT_EQ(send(other, 2).Status, 400);
    EXPECT_EQ(send(other, 1).Status, 200);

    EXPECT_EQ(send(token, 2).Status, 200);
    EXPECT_LT(points(token), left);
}

TEST_F(MetaServerTest, TestsMoveTheCalendarButNotTheTokens)
{
    const auto login = _meta.LogIn(Veteran);
    auto post = [&](const char* route, const std::string& body) {
        return _meta
            .Send(HttpMethod::Post, std::string("internal/v1/test/") + route, LocalMetaServer::ServerToken, body)
            .Status;
    };
    EXPECT_EQ(post("ad_watched", R"({"placement":"store_soft","player_uuid":")" + login.Uuid.ToString() + "\"}"), 200);
    EXPECT_EQ(_meta.Ask<AdsMegacrateInfoResult>(AdsMegacrateInfoRequest(), login.Token).ImpressionsCurrent, 1);

    EXPECT_EQ(post("clock", R"({"shiftSeconds":315600000})"), 200);
    const auto pass = _meta.Ask<BattlePassViewResult>(BattlePassViewRequest(), login.Token);
    EXPECT_EQ(std::pair(pass.Points, pass.Tasks.size()), std::pair(0, 6uz));
    EXPECT_FALSE(pass.PreviousSeasonLoot.empty());

    _meta.Options.IsTesting = false;
    _meta.Start();
    EXPECT_EQ(post("clock", R"({"shiftSeconds":5})"), 404);
}

TEST_F(MetaServerTest, TheLeaderboardHasTheBestAndTheOwnRow)
{
    _meta.Options.Fixture = "tests/meta/crowd.json";
    _meta.Start();
    const auto older = Register(), newer = Register();
    auto boardOf = [&](auto& login, const char* ladder) {
        return _meta.Ask<LeaderboardInfoResult>(LeaderboardInfoRequest(ladder), login.Token);
    };

    const auto board = boardOf(newer, "");
    EXPECT_EQ(board.Users.size(), 100u);
    EXPECT_TRUE(std::ranges::is_sorted(board.Users, std::greater(), &LeaderboardUser::Points));
    EXPECT_EQ(board.CurrentUser->Place, 125);
    EXPECT_EQ(boardOf(older, "").CurrentUser->Place, 124);

    const auto melee = boardOf(older, "melee");
    EXPECT_EQ(melee.Users.size(), 45u);
    EXPECT_EQ(melee.Users.at(std::size_t(melee.CurrentUser->Place - 1)).Uuid, older.Uuid.ToString());
}

TEST_F(MetaServerTest, AnIdentityBelongsToWhoeverLinkedItFirst)
{
    constexpr auto Service = Mechanic::SocialLogin::Model::SocialService::Google;
    const auto first = Register(), second = Register(), stranger = Register();
    const auto guid = Guid::New();
    EXPECT_FALSE(_meta.Ask<AccountsProgressResult>(SocialLinkRequest(Service, guid, "olaf"), first.Token).OtherAccount);
    EXPECT_EQ(_meta.LogIn(guid).Uuid, first.Uuid);
    EXPECT_EQ(_meta.Send(SocialLinkRequest(Service, Veteran, "thief"), stranger.Token).Status, 400);

    const auto conflict =
        _meta.Ask<AccountsProgressResult>(SocialLinkRequest(Service, Guid::New(), "olaf"), second.Token);
    EXPECT_EQ(conflict.OtherAccount.value().AccountId, first.Uuid.ToString());
    auto choose = [&](auto& who, auto& whom) {
        return _meta.Send(SocialLinkResolveConflictRequest(Service, whom.Uuid.ToString()), who.Token);
    };
    EXPECT_TRUE(choose(second, first).Body.contains(guid.ToString()));
    EXPECT_EQ(choose(second, stranger).Status, 400);
    EXPECT_EQ(choose(stranger, first).Status, 400);

    _meta.Options.IsTesting = false;
    _meta.Start();
    EXPECT_EQ(_meta.Send(SocialLinkRequest(Service, Guid::New(), "olaf"), stranger.Token).Status, 400);
}

TEST_F(MetaServerTest, AFileThatItCannotUseIsLeftAlone)
{
    const auto file = _meta.Options.Database;
    EXPECT_THROW(Database{file}, IoError); // in use
    _meta.Stop();
    const auto sound = Files::ReadText(file);

    struct
    {
        std::size_t Place;
        std::string Bytes, Reason;
    } cases[] = {
        {0, "no database", "can't be used"},
        {63, "\x09", "a newer server"},
        {68, "Else", "another program"},
        {4096, std::string(8192, 'x'), "can't be used"},
    };
    for (auto& c : cases)
    {
        const auto bytes = std::string(sound).replace(c.Place, c.Bytes.size(), c.Bytes);
        Files::WriteWhole(file, bytes);
        EXPECT_TRUE(WhyItWontStart().contains(c.Reason)) << WhyItWontStart();
        EXPECT_TRUE(Files::ReadText(file) == bytes) << c.Reason;
    }
}

}
