#include "net/meta/offline/static_http_response_provider.h"

#include "core/logging/debug_logger.h"
#include "engine/base/files.h"
#include "net/meta/offline/static_http_response_patcher.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/battle_pass_api.h"
#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/friends_api.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/league_api.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "net/meta/protocol/micro_league_api.h"
#include "net/meta/protocol/start_up_api.h"
#include "net/meta/protocol/store_api.h"

namespace Lib::Net::Http
{

using namespace Engine;
using namespace Api::Protocol::Message::HttpCalls;
using namespace StaticHttpPatchers;

namespace
{

struct CannedFile
{
    std::string Name;
    std::vector<const ClassInfo*> Requests;
};

template <class... Requests>
CannedFile File(std::string name)
{
    return {std::move(name), {&TypeOf<Requests>()...}};
}

std::vector<CannedFile> CannedFiles()
{
    return {
        File<AuthorizeByGuidRequest>("Authorization"),
        File<AccountMetaDataUpdateRequest, AccountInfoRequest, PreRegisterByGuidRequest, FinishRegisterRequest>(
            "AccountInfo"),
        File<PrivateMetaDataRequest, PrivateMetaDataUpdateRequest>("PrivateMetaData"),
        File<InventoryRequest>("Inventory"),
        File<CurrencyRequest>("Bank"),
        File<MatchmakingJoinRequest, EquipmentUpdateRequest, ServerShutDownRequest, BattleGetRequest,
             BattleStartRequest, BattleFinishRequest>("SimpleOkResponse"),
        File<ProductPurchaseRequest>("ProductPurchase"),
        File<MatchmakingStatusRequest>("MatchmakingStatus"),
        File<OfferListRequest>("OfferList"),
        File<OfferInfoRequest>("OfferInfo"),
        File<OfferPurchaseRequest>("VerifyOfferResponse"),
        File<BattlePlayerFinishRequest>("PlayerFinish"),
        File<ServerStartupRequest>("Internal/ServerStartup"),
        File<ServerPresenceRequest>("Internal/ServerPresenceSuccess"),
        File<ServerPingRequest>("Internal/ServerPing"),
        File<PurchaseLootBoxRequest>("PurchaseLootbox"),
        File<CheckVersionRequest>("CheckVersion"),
        File<ViewLootpointsRequest>("ViewLootPoints"),
        File<LeagueInfoRequest>("LeagueInfo"),
        File<LeaderboardInfoRequest>("LeaderBoardTop100"),
        File<ServersRequest>("Servers"),
        File<LeagueRewardRequest>("LeagueReward"),
        File<BattlePassViewRequest>("BattlePass"),
        File<MicroLeagueStartRequest, MicroLeagueViewRequest>("MicroLeagueView"),
        File<MicroLeagueRewardRequest>("MicroLeagueReward"),
        File<MicroLeagueWithStagesViewRequest>("MicroLeagueWithStagesView"),
        File<MicroLeagueWithStagesRewardRequest>("MicroLeagueWithStagesReward"),
        File<FriendsIncomingRequests, FriendsInfoRequest>("FriendsInfo"),
        File<PossibleFriendsInfoRequest>("PossibleFriendsInfo"),
    };
}

std::string Read(const std::filesystem::path& folder, std::string_view name)
{
    const auto path = folder / (std::string(name) += StaticHttpResponseProvider::EXT);
    return Files::Exists(path) ? Files::ReadText(path) : "";
}

[[noreturn]] void FailAsAmbiguous(const CannedFile& file)
{
    std::string requests;
    for (auto* request : file.Requests)
        requests += (requests.empty() ? "" : ",") + request->FullName;
    const auto message =
        Format("Patching of {0} created different jsons, but it must be the same json. {1} ", requests, file.Name);
    Logging::DebugLogger::LogError("StaticHttpResponseProvider", message);
    throw InvalidOperationError(message);
}

std::string Patched(const CannedFile& file, const std::string& text,
                    std::span<const StaticHttpResponsePatcher> patchers)
{
    std::optional<std::string> common;
    for (auto* request : file.Requests)
    {
        auto patched = text;
        for (auto& patcher : patchers)
            patched = patcher.Patch(*request, std::move(patched));
        if (common && patched != *common)
            FailAsAmbiguous(file);
        common = std::move(patched);
    }
    return *common;
}

}

StaticHttpResponseProvider::StaticHttpResponseProvider(const std::filesystem::path& basePath)
{
    const auto patchers = MakePatchers();
    for (auto& file : CannedFiles())
    {
        for (auto* request : file.Requests)
            _typeToFileName.Add(request, file.Name);
        _responseCache.Add(file.Name, Patched(file, Read(basePath, file.Name), patchers));
    }
    _responseCache.Add(std::string(ERROR_FILE), Read(basePath, ERROR_FILE));
}

StaticHttpResponseProvider::Answer
StaticHttpResponseProvider::GetResponseByRequest(const HttpRequestBase& request) const
{
    if (auto* fileName = _typeToFileName.Find(&TypeOf(request)))
        return {200, _responseCache.At(*fileName)};
    return {500, _responseCache.At(ERROR_FILE)};
}

}
