/*
 * Keeps the player's own profile apart from the one on display. An account answer fills
 * _ownProfile, a tried figure sets only _triedType, and both meet in ShowProfile, which composes
 * the published state and notifies its listeners. Committing a profile orders the update without
 * touching the published state.
 */
#include "meta/profile/player_profile.h"

#include "config/battle_rules/name_dictionary_config.h"
#include "config/game_config/game_config.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/base/random.h"
#include "net/meta/protocol/account_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace Mechanic::Profile::Impl::Client::Entrypoint
{

using namespace Meta;
using Model::CharacterProfile;

PlayerProfile::PlayerProfile(Meta::Requests& requests) : AMetaService(requests)
{
    Hear<Messages::RequestPlayerProfileMessage>([this](auto&) { Invalidate(); });
    Hear<Messages::CommitPlayerProfileMessage>(
        [this](auto& wish) { UpdatePlayerProfile({wish.Name, wish.PlayerType}); });
    Hear(&PlayerProfile::SetGender);
}

Lib::Engine::Stream<std::string> PlayerProfile::Region() const
{
    return Lib::Basis::ToObservable(StateProperty()).Map([](auto& state) { return state->Region; });
}

void PlayerProfile::Invalidate() { Ask<Calls::AccountInfoRequest>(); }

void PlayerProfile::UpdatePlayerProfile(const CharacterProfile& profile)
{
    auto& current = _stateProperty->Profile;
    auto* statistics = App::Statistics::Client::ClientStatisticsInitializer::FindFacade();
    // Only a rename is counted: a change of figure alone isn't, nor is a first profile that has no
    // current one to compare with.
    if (statistics && current && current->Name != profile.Name)
        statistics->NameChanged(profile.Name);

    // The state isn't fired here, so the tried figure stays on display until the next ShowProfile
    // instead of flipping back to the old one.
    _triedType.reset();
    Order<Calls::AccountMetaDataUpdateRequest>(profile);
}

static CharacterProfile RandomProfile()
{
    const auto seed = Lib::Engine::Random::Int(0, std::numeric_limits<std::int32_t>::max());
    return {Configs::RandomNameProvider::Instance().GetRandomName(seed),
            CurrentConfig().PlayerConfig.DefaultPlayerType};
}

void PlayerProfile::OnResponse(const Response& response)
{
    auto* answer = As<Responses::AccountInfoResponse>(response);
    if (!answer)
        return;

    auto& account = answer->GetResult();
    const bool isValid = account.MetaData && account.MetaData->IsValid();
    auto profile = isValid ? *account.MetaData : RandomProfile();

    // only once: a server that won't keep it would be asked for ever
    if (!isValid && !_profileAutoUpdateRequested && _requests.Client().IsAuthorized())
    {
        _profileAutoUpdateRequested = true;
        UpdatePlayerProfile(profile);
        // Nothing is published for this answer. A second invalid one falls through and shows a
        // random profile without ordering it.
        return;
    }

    // This answer may have been written before an update that is still under way, so the data of
    // that update wins.
    auto* newer = _requests.FindNewer<Calls::AccountMetaDataUpdateRequest>();
    _ownProfile = newer ? newer->MetaData : std::move(profile);
    *_stateProperty = {{}, account.Scenario, account.Region, account.PublicCode};
    // The profile in the state was just emptied, and this fills it before listeners hear of the
    // change.
    ShowProfile();
}

void PlayerProfile::SetGender(const Messages::SetMetaProfileGenderMessage& message)
{
    _triedType = message.PlayerType;
    ShowProfile();
}

void PlayerProfile::ShowProfile()
{
    auto& profile = _stateProperty->Profile = _ownProfile;
    // With an own profile of name "Ann" and type A, a tried B shows "Ann" with B, while
    // _ownProfile keeps A for the way back.
    if (_triedType)
        profile = CharacterProfile{profile ? profile->Name : "", *_triedType};
    _stateProperty.Fire();
}

}
