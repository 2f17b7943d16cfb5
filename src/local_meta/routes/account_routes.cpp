#include "local_meta/routes/routes.h"

#include "local_meta/battles/battles.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/accounts.h"
#include "net/meta/http/http_request_dispatcher.h"
#include "net/meta/protocol/start_up_api.h"

namespace App::LocalMeta
{

using namespace Calls;
using Lib::Engine::JsonValue;
using TokenKind = Credentials::TokenKind;

static constexpr std::size_t MaxRegionLength = 64;

static void CheckVersion(const Options& options, const std::string& text)
{
    if (!options.MinVersion)
        return;
    auto numbers = [](auto& version) { return std::tie(version.Major, version.Minor, version.Patch); };
    if (auto version = TryParseVersion(text); !version || numbers(*version) < numbers(*options.MinVersion))
        throw Refusal("This version is too old.");
}

static Models::AccountInfoResult View(Battles& battles, const Account& account)
{
    return ViewAccount(account, battles.StateOf(account.Uuid));
}

static Models::AccountInfoResult PreRegister(Services& services, Battles& battles, Call& call,
                                             const PreRegisterByGuidRequest& request)
{
    if (auto known = services.Credentials.AccountOfDevice(request.DeviceGuid))
        return View(battles, services.Accounts.Find(*known).value());

    const auto region = request.Region.value_or("");
    if (request.DeviceGuid.IsZero() || region.size() > MaxRegionLength)
        throw Refusal("The device or its region isn't valid.");
    auto account = NewAccount(region);
    services.Accounts.Add(account);
    services.Credentials.AddDevice(request.DeviceGuid, account.Uuid);
    call.Status = 201;
    return View(battles, account);
}

static Models::AuthorizationResult Authorize(Services& services, const Call& call,
                                             const AuthorizeByGuidRequest& request)
{
    const auto id = services.Credentials.AccountOfDevice(request.DeviceGuid);
    if (!id)
        throw Refusal("The device has no account.");
    const auto build = FindHeader(*call.Headers, Lib::Net::Http::HttpRequestDispatcher::HEADER_VERSION_TOKEN);
    services.Accounts.Change(*id, [&](Account& account) { CountLogin(account, build.value_or("")); });
    return {services.Credentials.IssueToken(TokenKind::Request, *id),
            services.Credentials.IssueToken(TokenKind::Socket, *id), Credentials::TokenSeconds, *id};
}

static JsonValue ViewPrivateMetaData(Services& services, const Call& call)
{
    return JsonValue::Object{{"private_metadata", services.Accounts.PrivateMetaDataOf(call.Player->Uuid)}};
}

// Newer clients may keep more in it than this server could decode.
static JsonValue StorePrivateMetaData(Services& services, const Call& call)
{
    auto* data = call.Body.Find("private_metadata");
    if (!data || !data->AsObject())
        throw Refusal("The private metadata is no object.");
    services.Accounts.SetPrivateMetaData(call.Player->Uuid, *data);
    return ViewPrivateMetaData(services, call);
}

static Models::ViewPlayerResult ViewOther(Services& services, const Call& call)
{
    const auto other = services.Accounts.Find(call.ParameterAsId());
    if (!other || !other->IsRegistered())
        throw Refusal("There is no such player.");
    return ViewPlayer(*other);
}

void AddAccountRoutes(Router& router, Services& services, Battles& battles)
{
    router.Add(CheckVersionRequest(), [&](Call&, auto& request) { CheckVersion(services.Options, request.Version); });
    router.Add(GetRegionRequest(), [](Call&, auto&) { return Models::RegionResult{std::string(DefaultRegion)}; });
    router.Add(PreRegisterByGuidRequest(),
               [&](Call& call, auto& request) { return PreRegister(services, battles, call, request); });
    router.Add(AuthorizeByGuidRequest(), [&](Call& call, auto& request) { return Authorize(services, call, request); });

    router.Add(FinishRegisterRequest(), [&](Call& call, auto& request) {
        FinishRegistration(*call.Player, request.StartClass, request.MetaData);
        return View(battles, *call.Player);
    });
    router.Add(AccountMetaDataUpdateRequest(), [&](Call& call, auto& request) {
        SetProfile(*call.Player, request.MetaData);
        return View(battles, *call.Player);
    });
    router.Add(AccountInfoRequest(), [&](Call& call, auto&) { return View(battles, *call.Player); });
    router.Add(PrivateMetaDataRequest(), [&](Call& call, auto&) { return ViewPrivateMetaData(services, call); });
    router.Add(PrivateMetaDataUpdateRequest(), [&](Call& call, auto&) { return StorePrivateMetaData(services, call); });
    router.Add(ViewPlayerRequest(Router::Any), [&](Call& call, auto&) { return ViewOther(services, call); });
}

}
