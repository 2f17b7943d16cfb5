#include "meta/social_login/social_login_storage.h"

#include "core/basis/string_enum.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::SocialLogin::Storage
{

using namespace Lib::Engine;
using Prefs::UserStamps;

SocialGuidsByService GetSocialToSocialGuid(const Impl::Client::AccountProgressInfo& account)
{
    SocialGuidsByService links;
    for (auto& [name, guid] : account.SocialLinks)
    {
        const auto service = Lib::Basis::StringEnum::Parse(*TypePointer<SocialService>, name);
        if (service && Guid::TryParse(guid))
            links.Set(static_cast<SocialService>(*service), guid);
        else
            Logging::DebugLogger::LogError("SocialLoginInfo", Format("The link to {0} is left out.", name));
    }
    return links;
}

void SocialLinkIntent::Describe(TypeBuilder<SocialLinkIntent>& type)
{
    type.Define<UserStamps>({
        FIELD(Social),
        FIELD(Token),
        FIELD(SocialGuid),
        FIELD(SelectedAccount),
        FIELD(CurrentAccount),
        FIELD(IntentFinishInProgress),
    });
}

bool SocialLinkIntent::BeginRetry()
{
    const auto intent = Instance();
    if (intent->Social == SocialService::None)
        return false;

    if (std::exchange(intent->IntentFinishInProgress, true))
    {
        Clear();
        return false;
    }
    intent->Save();
    return true;
}

void SocialLoginInfo::Describe(TypeBuilder<SocialLoginInfo>& type)
{
    type.Define<UserStamps>({FIELD(SocialGuids), FIELD(SocialServices)});
}

bool SocialLoginInfo::IsLinked(SocialService service) const
{
    return IsLinked() && std::ranges::count(SocialServices, service) > 0;
}

Guid SocialLoginInfo::GetSocialGuid() const { return Guid::Parse(IsLinked() ? SocialGuids.back() : ""); }

void SocialLoginInfo::FinishSocialLinking()
{
    const auto intent = SocialLinkIntent::Instance();
    // an empty GUID would become the login
    if (intent->Social == SocialService::None)
        return;

    SocialGuids.push_back(intent->SocialGuid);
    SocialServices.push_back(intent->Social);
    Save();
    SocialLinkIntent::Clear();
}

void SocialLoginInfo::SwitchToAnotherAccount(const SocialGuidsByService& links)
{
    SocialGuids.clear();
    SocialServices.clear();
    for (auto& [service, guid] : links)
    {
        SocialGuids.push_back(guid);
        SocialServices.push_back(service);
    }
    Save();
    SocialLinkIntent::Clear();
}

}
