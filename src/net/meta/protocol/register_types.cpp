/*
 * Puts the records exchanged with the meta server into the type table from which their JSON is
 * read and written. RegisterMetaApiTypes is the entry point and hands one table to a helper for
 * each area: transport, account, inventory, store, progress, friends, battles and channels. A type
 * in no type table has no form in messages and makes the writer throw, so registration belongs
 * before the first message. A new record needs a line in the helper of its area.
 */
#include "net/meta/protocol/register_types.h"

#include "net/meta/login/token_data.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/battle_api.h"
#include "net/meta/protocol/battle_pass_api.h"
#include "net/meta/protocol/chat_events.h"
#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/friends_api.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/league_api.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "net/meta/protocol/micro_league_api.h"
#include "net/meta/protocol/presence_events.h"
#include "net/meta/protocol/record_json.h"
#include "net/meta/protocol/social_link_api.h"
#include "net/meta/protocol/squad_events.h"
#include "net/meta/protocol/squad_records.h"
#include "net/meta/protocol/squad_replies.h"
#include "net/meta/protocol/start_up_api.h"
#include "net/meta/protocol/store_api.h"
#include "net/meta/protocol/store_records.h"

namespace Api::Protocol
{

using namespace Lib::Net::Http;
using namespace Message::HttpCalls;
using namespace Message::HttpResponse;

namespace
{

// What the other areas share: the base records of requests and responses, the general error
// replies and the token. JsonErrorCode is an enum, so it is described by a free function over an
// EnumBuilder and not by a static member.
void AddTransport(Lib::Engine::TypeTable& types)
{
    types.Add<Message::JsonSerializers::JsonErrorCode>();
    types.Add<HttpRequestBase>();
    types.Add<ServerResponseBase>();
    types.Add<UnauthorizedResponse>();
    types.Add<GenericErrorResponse>();
    types.Add<UnreadableResponse>();
    types.Add<TokenData>();
}

// Three blocks, each with its models first, then the responses, then the requests: version, region
// and servers; the account with its authorization, private data and views; and the social link
// with its conflicts.
void AddAccount(Lib::Engine::TypeTable& types)
{
    types.Add<Models::RegionResult>();
    types.Add<CheckVersionResponse>();
    types.Add<CheckVersionFailedResponse>();
    types.Add<GetRegionResponse>();
    types.Add<ServersResponse>();
    types.Add<CheckVersionRequest>();
    types.Add<GetRegionRequest>();
    types.Add<ServersRequest>();
    types.Add<Models::AccountInfoResult>();
    types.Add<Models::AuthorizationResult>();
    types.Add<Models::PrivateMetaDataResult>();
    types.Add<Models::ViewPlayerResult>();
    types.Add<Models::LootpointCap>();
    types.Add<AccountInfoResponse>();
    types.Add<AuthorizationResponse>();
    types.Add<AuthorizationFailedResponse>();
    types.Add<PrivateMetaDataResponse>();
    types.Add<ViewPlayerResponse>();
    types.Add<ViewLootpointsResponse>();
    // PreRegisterByGuidRequest, AuthorizeByGuidRequest and FinishRegisterRequest have no response
    // named after them, so a search by name finds only one side.
    types.Add<PreRegisterByGuidRequest>();
    types.Add<AuthorizeByGuidRequest>();
    types.Add<FinishRegisterRequest>();
    types.Add<AccountInfoRequest>();
    types.Add<AccountMetaDataUpdateRequest>();
    types.Add<PrivateMetaDataRequest>();
    types.Add<PrivateMetaDataUpdateRequest>();
    types.Add<ViewPlayerRequest>();
    types.Add<ViewLootpointsRequest>();
    types.Add<Models::AccountsProgressResult>();
    types.Add<SocialLinkResponse>();
    types.Add<SocialLinkFailedResponse>();
    types.Add<SocialLinkResolveConflictResponse>();
    types.Add<SocialLinkRequest>();
    types.Add<SocialLinkResolveConflictRequest>();
}

// Models, then responses, then requests for the inventory, the equipment and the levels of items
// and classes.
void AddInventory(Lib::Engine::TypeTable& types)
{
    types.Add<Models::PlayerInventoryResult>();
    types.Add<Models::EquipmentUpdateData>();
    types.Add<Models::ItemLevelUpResult>();
    types.Add<InventoryResponse>();
    types.Add<EquipmentUpdateResponse>();
    types.Add<ItemChangeColorOrModelResponse>();
    types.Add<ItemLevelUpResponse>();
    types.Add<ClassLevelUpResponse>();
    types.Add<InventoryRequest>();
    types.Add<EquipmentUpdateRequest>();
    types.Add<ItemLevelUpRequest>();
    types.Add<ClassLevelUpRequest>();
    // Colours and models are changed by separate requests, while the list has a single response
    // that names both, ItemChangeColorOrModelResponse.
    types.Add<ItemChangeColorsRequest>();
    types.Add<ItemChangeModelsRequest>();
}

// Offers, products, crates and currencies, again as models, responses and requests. OfferStatus
// and StoreProduct belong to the store's own model namespace, so they are named in full and not
// through Models.
void AddStore(Lib::Engine::TypeTable& types)
{
    types.Add<Mechanic::Store::Model::OfferStatus>();
    types.Add<Mechanic::Store::Model::StoreProduct>();
    types.Add<Models::PlayerCurrencies>();
    types.Add<Models::OfferPurchaseResult>();
    types.Add<Models::ProductPurchaseResult>();
    types.Add<Models::AdsMegacrateInfoResult>();
    types.Add<CurrencyResponse>();
    types.Add<OfferListResponse>();
    types.Add<OfferInfoResponse>();
    types.Add<OfferPurchaseResponse>();
    types.Add<OfferPurchaseFailedResponse>();
    types.Add<ProductPurchaseResponse>();
    types.Add<ProductPurchaseFailedResponse>();
    types.Add<PurchaseLootboxResponse>();
    types.Add<OpenCrateResponse>();
    types.Add<AdsMegacrateInfoResponse>();
    types.Add<AdsMegacrateOpenResponse>();
    types.Add<CurrencyRequest>();
    types.Add<OfferListRequest>();
    types.Add<OfferInfoRequest>();
    types.Add<OfferPurchaseRequest>();
    types.Add<ProductPurchaseRequest>();
    // Spelled LootBox here but Lootbox in PurchaseLootboxResponse, so a search for the pair has to
    // ignore case.
    types.Add<PurchaseLootBoxRequest>();
    types.Add<OpenCrateRequest>();
    types.Add<AdsMegacrateInfoRequest>();
    types.Add<AdsMegacrateOpenRequest>();
}

// Three areas in turn: the league with its leaderboard, the micro league in a plain form and in
// one with stages, and the battle pass. The plain and the staged micro league have separate types
// for viewing and rewards, so a change to one may have to be made in the other as well.
void AddProgress(Lib::Engine::TypeTable& types)
{
    types.Add<Models::LeagueInfoResult>();
    types.Add<Models::LeagueRewardResult>();
    types.Add<Models::LeagueCrateRewardResult>();
    types.Add<Models::LeaderboardUser>();
    types.Add<Models::LeaderboardInfoResult>();
    types.Add<LeagueInfoResponse>();
    types.Add<LeagueRewardResponse>();
    // No request in this list carries the name of this response.
    types.Add<LeagueCrateRewardResponse>();
    types.Add<LeagueRewardErrorResponse>();
    types.Add<LeaderboardInfoResponse>();
    types.Add<LeagueInfoRequest>();
    types.Add<LeagueRewardRequest>();
    types.Add<LeaderboardInfoRequest>();
    types.Add<Models::AMicroLeagueData>();
    types.Add<Models::MicroLeagueDataWithStages>();
    types.Add<Models::MicroLeagueRewardResult>();
    types.Add<MicroLeagueViewResponse>();
    types.Add<MicroLeagueStartResponse>();
    types.Add<MicroLeagueRewardResponse>();
    types.Add<MicroLeagueWithStagesViewResponse>();
    types.Add<MicroLeagueWithStagesRewardResponse>();
    types.Add<MicroLeagueViewRequest>();
    types.Add<MicroLeagueStartRequest>();
    types.Add<MicroLeagueRewardRequest>();
    types.Add<MicroLeagueWithStagesViewRequest>();
    types.Add<MicroLeagueWithStagesRewardRequest>();
    types.Add<Models::BattlePassViewResult>();
    types.Add<BattlePassViewResponse>();
    types.Add<BattlePassReceiveRewardResponse>();
    types.Add<BattlePassViewRequest>();
    types.Add<BattlePassClaimTaskRequest>();
    types.Add<BattlePassReceiveRewardRequest>();
}

// The friends list, the search for possible friends, and offering, accepting, rejecting and ending
// a friendship. Offering and accepting each have a separate error response, which needs its own
// line beside the normal one.
void AddFriends(Lib::Engine::TypeTable& types)
{
    types.Add<Models::FriendsInfoResult>();
    types.Add<Models::PossibleFriendsInfoResult>();
    types.Add<Models::OfferFriendshipResult>();
    types.Add<FriendsInfoResponse>();
    types.Add<FriendsIncomingRequestsResponse>();
    types.Add<PossibleFriendsResponse>();
    types.Add<OfferFriendshipResponse>();
    types.Add<OfferFriendshipErrorResponse>();
    types.Add<AcceptFriendRequestResponse>();
    types.Add<AcceptFriendRequestErrorResponse>();
    types.Add<RejectFriendRequestResponse>();
    types.Add<RemoveFriendResponse>();
    types.Add<FriendsInfoRequest>();
    types.Add<FriendsIncomingRequests>();
    types.Add<PossibleFriendsInfoRequest>();
    types.Add<OfferFriendshipRequest>();
    // AcceptFriendRequest and RejectFriendRequest are themselves the messages sent, although
    // Request also belongs to what they answer. Their responses add Response to the whole name.
    types.Add<AcceptFriendRequest>();
    types.Add<RejectFriendRequest>();
    types.Add<RemoveFriendRequest>();
    // A squad record that is registered with the friends, apart from the squad types in
    // AddChannels.
    types.Add<Models::SquadInviteCreationResponseModel>();
}

// Matchmaking first, then the battle itself, then the startup, pings, presence and shutdown of a
// server. A failure is a type of its own, such as BattleStartFailedResponse beside
// BattleStartResponse, and is registered separately.
void AddBattles(Lib::Engine::TypeTable& types)
{
    types.Add<Models::MatchmakingStatusData>();
    types.Add<MatchmakingJoinResponse>();
    types.Add<MatchmakingJoinFailedResponse>();
    types.Add<MatchmakingLeaveResponse>();
    types.Add<MatchmakingLeaveFailedResponse>();
    types.Add<MatchmakingStatusResponse>();
    types.Add<MatchmakingStatusFailedResponse>();
    types.Add<MatchmakingJoinRequest>();
    types.Add<MatchmakingLeaveRequest>();
    types.Add<MatchmakingStatusRequest>();
    types.Add<Models::PlayerFinishResult>();
    types.Add<BattleStartResponse>();
    types.Add<BattleStartFailedResponse>();
    types.Add<BattleGetResponse>();
    types.Add<BattlePlayerFinishResponse>();
    types.Add<BattlePlayerFinishFailedResponse>();
    types.Add<BattleFinishResponse>();
    types.Add<BattleStartRequest>();
    types.Add<BattleGetRequest>();
    types.Add<BattlePlayerFinishRequest>();
    types.Add<BattleFinishRequest>();
    types.Add<Models::ServerPresenceResult>();
    types.Add<ServerStartupResponse>();
    types.Add<ServerStartupFailedResponse>();
    types.Add<ServerPingResponse>();
    // PingFailedResponse and PresenceFailedResponse lack the Server prefix that their normal
    // counterparts have.
    types.Add<PingFailedResponse>();
    types.Add<ServerPresenceResponse>();
    types.Add<PresenceFailedResponse>();
    types.Add<ServerShutDownResponse>();
    // The base of the server requests is added here with them, while HttpRequestBase is in
    // AddTransport.
    types.Add<ServerRequestBase>();
    types.Add<ServerStartupRequest>();
    types.Add<ServerPingRequest>();
    types.Add<ServerPresenceRequest>();
    types.Add<ServerShutDownRequest>();
}

// Events and replies of the socket channels, as opposed to HTTP calls. The using directive stays
// inside this function, so the WebSocket names cannot clash with HTTP names in the other helpers.
void AddChannels(Lib::Engine::TypeTable& types)
{
    using namespace Message::WebSocket;
    types.Add<PresenceDiffEvent>();
    types.Add<MatchmakingStatusUpdateEvent>();
    types.Add<ParticipationStatusUpdateEvent>();
    // The eight records from here to PrivateSquadNewEvent are the private messages to one player.
    // Their common base IPrivateMessageEvent has no fields and is not added.
    types.Add<FriendRequestEvent>();
    types.Add<FriendRequestAcceptedEvent>();
    types.Add<FriendDeletedEvent>();
    types.Add<SquadInviteEvent>();
    types.Add<SquadInviteExpirationEvent>();
    // Spelled MegaCrate, unlike the AdsMegacrate records in AddStore.
    types.Add<AdsMegaCrateStateUpdatedEvent>();
    types.Add<AdsImpressionRewardEvent>();
    types.Add<PrivateSquadNewEvent>();
    types.Add<SquadUpdateEvent>();
    types.Add<SquadPlayerUpdateEvent>();
    types.Add<BattleStartEvent>();
    types.Add<MatchmakingExitEvent>();
    types.Add<SquadUuidEvent>();
    // The replies begin here. This function adds no request types to go with them.
    types.Add<SquadUuidResponse>();
    types.Add<SquadCreationResponse>();
    types.Add<DelayedSquadInviteList>();
    types.Add<SquadInviteSendResponse>();
    types.Add<SquadInviteAcceptResponse>();
    types.Add<ChatJoinResponse>();
}

}

// Each helper only adds to the table it is given, so one call covers all areas. If a helper were
// left out, the program would still build, and the gap would show only when one of its records is
// used in a message.
void RegisterMetaApiTypes(Lib::Engine::TypeTable& types)
{
    AddTransport(types);
    AddAccount(types);
    AddInventory(types);
    AddStore(types);
    AddProgress(types);
    AddFriends(types);
    AddBattles(types);
    AddChannels(types);
}

}
