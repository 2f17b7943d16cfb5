#include "net/meta/protocol/account_api.h"

#include "config/app_settings/platform_identifier.h"
#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void AccountInfoResult::Describe(Lib::Engine::TypeBuilder<AccountInfoResult>& type)
{
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(IsDeveloper, .Json = "is_dev"),
        FIELD(RegisterStatus, .Json = "register_status"),
        FIELD(Status, .Json = "status"),
        FIELD(MetaData, .Json = "metadata"),
        FIELD(Flags, .Json = "flags"),
        FIELD(GeoLocation, .Json = "geo_location"),
        FIELD(Scenario, .Json = "scenario"),
        FIELD(IsOrganic, .Json = "ref_is_organic"),
        FIELD(Region, .Json = "region"),
        FIELD(PublicCode, .Json = "public_code"),
    });
}

void AuthorizationResult::Describe(Lib::Engine::TypeBuilder<AuthorizationResult>& type)
{
    type.Define({
        FIELD(Token, .Json = "token"),
        FIELD(SocketToken, .Json = "socket_token"),
        FIELD(LifeTime, .Json = "lifetime"),
        FIELD(Uuid, .Json = "uuid"),
    });
}

void PrivateMetaDataResult::Describe(Lib::Engine::TypeBuilder<PrivateMetaDataResult>& type)
{
    type.Define({FIELD(MetaData, .Json = "private_metadata")});
}

void ViewPlayerResult::Describe(Lib::Engine::TypeBuilder<ViewPlayerResult>& type)
{
    type.Define({
        FIELD(Equipment, .Json = "equipment"),
        FIELD(LeagueMaxPoints, .Json = "league_max_points"),
        FIELD(LeaguePoints, .Json = "league_points"),
        FIELD(MetaData, .Json = "metadata"),
    });
}

void LootpointCap::Describe(Lib::Engine::TypeBuilder<LootpointCap>& type)
{
    type.Define({
        FIELD(Cap, .Json = "cap"),
        FIELD(CurrentAmount, .Json = "current_amount"),
        FIELD(SecondsToReset, .Json = "seconds_to_reset"),
    });
}

}

namespace Api::Protocol::Message::HttpResponse
{

void AccountInfoResponse::ApplyStatusCode(std::int32_t statusCode)
{
    ServerResponseBase::ApplyStatusCode(statusCode);
    IsNewlyCreated = statusCode == 201;
}

}

namespace Api::Protocol::Message::HttpCalls
{

namespace
{

std::int32_t ThisPlatform() { return std::to_underlying(App::Settings::PlatformIdentifier::GetPlatformId()); }

}

PreRegisterByGuidRequest::PreRegisterByGuidRequest(Lib::Engine::Guid deviceGuid, std::optional<std::string> region)
    : DeviceGuid(deviceGuid),
      Platform(ThisPlatform()),
      Region(std::move(region))
{}

void PreRegisterByGuidRequest::Describe(Lib::Engine::TypeBuilder<PreRegisterByGuidRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(DeviceGuid, .Json = "device_guid"),
        FIELD(Platform, .Json = "platform"),
        FIELD(Region, .Json = "region"),
    });
}

AuthorizeByGuidRequest::AuthorizeByGuidRequest(Lib::Engine::Guid deviceGuid)
    : DeviceGuid(deviceGuid),
      Platform(ThisPlatform())
{}

void AuthorizeByGuidRequest::Describe(Lib::Engine::TypeBuilder<AuthorizeByGuidRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(DeviceGuid, .Json = "device_guid"),
        FIELD(Platform, .Json = "platform"),
    });
}

FinishRegisterRequest::FinishRegisterRequest(std::string startClass,
                                             Mechanic::Profile::Model::CharacterProfile metaData)
    : MetaData(std::move(metaData)),
      StartClass(std::move(startClass))
{}

void FinishRegisterRequest::Describe(Lib::Engine::TypeBuilder<FinishRegisterRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(MetaData, .Json = "metadata"),
        FIELD(StartClass, .Json = "class"),
    });
}

AccountMetaDataUpdateRequest::AccountMetaDataUpdateRequest(Mechanic::Profile::Model::CharacterProfile metaData)
    : MetaData(std::move(metaData))
{}

void AccountMetaDataUpdateRequest::Describe(Lib::Engine::TypeBuilder<AccountMetaDataUpdateRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(MetaData, .Json = "metadata")});
}

PrivateMetaDataUpdateRequest::PrivateMetaDataUpdateRequest(Mechanic::Profile::Model::PrivateMetaData metaData)
    : MetaData(std::move(metaData))
{}

void PrivateMetaDataUpdateRequest::Describe(Lib::Engine::TypeBuilder<PrivateMetaDataUpdateRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(MetaData, .Json = "private_metadata")});
}

ViewPlayerRequest::ViewPlayerRequest(std::string uuid) : Uuid(std::move(uuid)) {}

}
