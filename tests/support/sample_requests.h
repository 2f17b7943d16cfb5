/*
 * Fills one list with sample requests, grouped by the part of the game they serve, and returns
 * them as shared pointers to their common const base. The arguments are fixed here, so no server,
 * clock or random source is needed to make them. The list is kept by hand: a new kind of request
 * appears in it only once a line is added.
 */
#pragma once

#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/battle_pass_api.h"
#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/friends_api.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/league_api.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "net/meta/protocol/micro_league_api.h"
#include "net/meta/protocol/social_link_api.h"
#include "net/meta/protocol/start_up_api.h"
#include "net/meta/protocol/store_api.h"

#include <memory>
#include <vector>

// One of each request to the meta server.
inline std::vector<std::shared_ptr<const Lib::Net::Http::HttpRequestBase>> SampleRequests()
{
    using namespace Api::Protocol::Message::HttpCalls;
    using namespace Mechanic::Store::Model;
    using Mechanic::SocialLogin::Model::SocialService;

    // Shared by the requests for registration, authorisation, social link, offer info and offer
    // purchase, so the same text is to be expected in each of them.
    const auto guid = Lib::Engine::Guid::Parse("00000000-0000-4000-8000-0000000000AB");
    const Mechanic::Profile::Model::CharacterProfile profile{
        "Ann", Mechanic::Battle::Model::BattleViewType::PlayerType::PlayerFemale};
    Mechanic::Profile::Model::PrivateMetaData seen;
    // Two of the groups have entries and the last is empty, so that one request carries both
    // filled and empty collections.
    seen.ViewedContent = {{4, 5}, {"red"}, {}};

    std::vector<std::shared_ptr<const HttpRequestBase>> requests;
    // Takes the request by value, so T is its concrete type, and make_shared keeps an object of
    // that type behind the base pointer. Nothing is sliced off, although the vector knows only the
    // base.
    auto add = [&]<class T>(T request) { requests.push_back(std::make_shared<T>(std::move(request))); };

    add(CheckVersionRequest("1.2.3"));
    add(GetRegionRequest());
    add(ServersRequest());
    // Leaves the optional argument out, while the guid is given.
    add(PreRegisterByGuidRequest(guid, std::nullopt));
    add(AuthorizeByGuidRequest(guid));
    add(FinishRegisterRequest("melee", profile));
    add(AccountInfoRequest());
    add(AccountMetaDataUpdateRequest(profile));
    add(PrivateMetaDataRequest());
    add(PrivateMetaDataUpdateRequest(seen));
    add(ViewPlayerRequest("p1"));
    add(ViewLootpointsRequest());
    add(SocialLinkRequest(SocialService::Google, guid, "sign-in"));
    add(SocialLinkResolveConflictRequest(SocialService::Apple, "p1"));

    add(InventoryRequest());
    // Legs stay empty while the other slots are set, which covers equipment with a missing part.
    add(EquipmentUpdateRequest({.Body = 5, .Head = 4, .Legs = std::nullopt, .Class = 1}));
    add(ItemLevelUpRequest(4, {7, 10}));
    add(ClassLevelUpRequest("melee"));
    add(ItemChangeColorsRequest({{4, "red"}, {5, "blue"}}));
    add(ItemChangeModelsRequest({{4, "cloth_hood_model"}}));

    add(CurrencyRequest());
    add(OfferListRequest());
    add(OfferInfoRequest(guid));
    add(OfferPurchaseRequest({"starter", "starter", StoreProductCategory::Offer, guid}));
    // Unlike the offer above, this purchase leaves its last member at the default and has the
    // category Unknown.
    add(ProductPurchaseRequest({"crate_1", "bronze_crate", StoreProductCategory::Unknown, {}}));
    add(PurchaseLootBoxRequest("bronze_crate"));
    add(OpenCrateRequest("bronze_crate"));
    add(AdsMegacrateInfoRequest());
    add(AdsMegacrateOpenRequest());

    add(LeagueInfoRequest());
    add(LeagueRewardRequest("barbarian_silver_2", "melee", StoreProductType::Soft));
    add(LeaderboardInfoRequest("melee"));
    add(MicroLeagueViewRequest());
    add(MicroLeagueStartRequest(9));
    add(MicroLeagueRewardRequest("bronze_crate", 24));
    add(MicroLeagueWithStagesViewRequest());
    add(MicroLeagueWithStagesRewardRequest());
    add(BattlePassViewRequest());
    add(BattlePassClaimTaskRequest("daily_1"));
    add(BattlePassReceiveRewardRequest("free_1"));

    add(FriendsInfoRequest());
    add(FriendsIncomingRequests());
    add(PossibleFriendsInfoRequest());
    add(OfferFriendshipRequest("SIGRUN"));
    add(AcceptFriendRequest("r1"));
    add(RejectFriendRequest("r1"));
    add(RemoveFriendRequest("r1"));

    // One figure has a fraction and the other is whole, so both forms of a number occur.
    add(MatchmakingJoinRequest({{"west", 20.5f}, {"east", 130}}));
    add(MatchmakingLeaveRequest());
    add(MatchmakingStatusRequest());

    // The server requests follow the life of one server, from start to shutdown, and repeat its
    // values. The battle requests after them do the same for the battle b1.
    add(ServerStartupRequest("west", "v1", "s1", "127.0.0.1:5555"));
    add(ServerPingRequest("s1", "127.0.0.1:5555"));
    add(ServerPresenceRequest("s1", "127.0.0.1:5555"));
    add(ServerShutDownRequest("s1", "127.0.0.1:5555"));
    add(BattleStartRequest("b1", 29));
    add(BattleGetRequest("b1"));
    add(BattlePlayerFinishRequest("b1", "p1", 3, {{"kill", 2}}));
    add(BattleFinishRequest("b1", RequestBody::BattleFinishReason::Shutdown));
    return requests;
}
