#include "net/meta/offline/static_http_response_patcher.h"

#include "config/app_settings/app_settings.h"
#include "core/logging/debug_logger.h"
#include "engine/base/date_time.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "net/meta/protocol/store_api.h"

#include <algorithm>

namespace Lib::Net::Http::StaticHttpPatchers
{

using namespace Engine;
using namespace Api::Protocol::Message::HttpCalls;
using App::Settings::AppSettings;

std::string StaticHttpResponsePatcher::Patch(const ClassInfo& requestType, std::string jsonBody) const
{
    if (std::ranges::find(PatchedRequests, &requestType) == PatchedRequests.end())
        return jsonBody;

    auto place = jsonBody.find(Marker);
    if (place == std::string::npos)
        Logging::DebugLogger::LogError(
            "AStaticHttpResponsePatcher",
            Format("Can't patch {0} the request doesn't contain marker string: {1}", requestType.FullName, Marker));
    for (; place != std::string::npos; place = jsonBody.find(Marker, place + Replacement.size()))
        jsonBody.replace(place, Marker.size(), Replacement);
    return jsonBody;
}

std::vector<StaticHttpResponsePatcher> MakePatchers()
{
    const auto* presence = &TypeOf<ServerPresenceRequest>();
    const auto tomorrow = DateTime::UtcNow() + TimeSpan::FromDays(1);

    // The files are JSON before they are patched too: a marker that stands for a number or a list is a text there, and
    // goes with its quotes.
    return {
        {R"("PATCH_MARKER_PLAYER_FLAGS_LIST")",
         "[" + AppSettings::FakeMetaABFlags.Value() + "]",
         {&TypeOf<PreRegisterByGuidRequest>(), &TypeOf<AccountInfoRequest>(), presence,
          &TypeOf<AccountMetaDataUpdateRequest>(), &TypeOf<FinishRegisterRequest>()}},
        {"PATCH_MARKER_PLAYER_CLASS", AppSettings::FakeMetaPlayerClass, {presence}},
        {"PATCH_MARKER_HEAD", AppSettings::FakeMetaEquippedHead, {presence}},
        {"PATCH_MARKER_BODY", AppSettings::FakeMetaEquippedBody, {presence}},
        {"PATCH_MARKER_LEGS", AppSettings::FakeMetaEquippedLegs, {presence}},
        {R"("PATCH_MARKER_LEAGUE_POINTS")", std::to_string(AppSettings::FakeMetaLeaguePoints), {presence}},
        {R"("PATCH_MARKER_SQUAD_CAPACITY")",
         std::to_string(AppSettings::FakeMetaSquadCapacity),
         {presence, &TypeOf<MatchmakingStatusRequest>()}},
        {"PATCH_MARKER_TOMORROW",
         tomorrow.ToText("yyyy-MM-ddTHH:mm:ssZ"),
         {&TypeOf<OfferListRequest>(), &TypeOf<OfferInfoRequest>(), &TypeOf<OfferPurchaseRequest>()}},
    };
}

}
