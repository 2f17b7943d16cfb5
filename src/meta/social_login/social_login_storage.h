#pragma once

#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"
#include "net/meta/protocol/social_link_api.h"

#include <vector>

// What links leave on the device. Tokens and social GUIDs log in: never log them.
namespace Mechanic::SocialLogin::Storage
{

using Model::SocialService;
using SocialGuidsByService = Lib::Engine::Map<SocialService, std::string>;

// In the server's order. A link of an unknown service, or without a GUID, is logged and left out.
SocialGuidsByService GetSocialToSocialGuid(const Impl::Client::AccountProgressInfo& account);

// A link that is under way, kept in case the game is closed meanwhile.
struct SocialLinkIntent : Lib::Engine::Prefs::StorablePerGuidKeystashSingleton<SocialLinkIntent>
{
    static constexpr const char* KeystashKey = "SocialLinkIntent";
    static constexpr bool IsEncrypted = true;

    SocialService Social{}; // None: there is no such link
    std::string Token;
    std::string SocialGuid;
    // of a conflict: the player's choice, and the account that he was in
    std::string SelectedAccount;
    std::string CurrentAccount;
    bool IntentFinishInProgress = false;

    // Asked at the game's start: true when a link is to be finished now. One that had its retry is dropped.
    static bool BeginRetry();

    static void Describe(Lib::Engine::TypeBuilder<SocialLinkIntent>& type);
};

// The confirmed links of this device's account, as two lists side by side.
struct SocialLoginInfo : Lib::Engine::Prefs::StorablePerGuidKeystashSingleton<SocialLoginInfo>
{
    static constexpr const char* KeystashKey = "SocialLoginInfo";
    static constexpr bool IsEncrypted = true;

    std::vector<std::string> SocialGuids;
    std::vector<SocialService> SocialServices;

    bool IsLinked() const { return !SocialServices.empty() && !SocialGuids.empty(); }
    bool IsLinked(SocialService service) const;
    // The last one, which logs in in place of the install GUID. Only when linked.
    Lib::Engine::Guid GetSocialGuid() const;

    // Both save, and end the intent. The first adds the intent's link.
    void FinishSocialLinking();
    void SwitchToAnotherAccount(const SocialGuidsByService& links);

    static void Describe(Lib::Engine::TypeBuilder<SocialLoginInfo>& type);
};

}
